/*
 * Stands between the client and `window.updateAPI`, the bridge to the desktop shell, and also
 * works where there is no bridge. Calls to the shell turn a rejection into a plain result, so
 * callers look at `ok` or at empty fields instead of catching. `init` subscribes to the shell's
 * events and commits them to the `updates/` mutations, after which it asks for the last known
 * finding. The gate is separate from the install: `installUpdate` does not consult it, so a caller
 * asks `evaluateUpdateGate` first.
 */
import type { PlainRouteName } from '@/core/navigation/destination'
import { messageOf } from '@/core/failures/messageOf'
import { toNumber } from '@/core/values/numbers'
import type { UpdateAPI, UpdateInfo, UpdateResult } from '@/core/hosts/bridges'
import { version as clientVersion } from '@/core/app/version'
import type { Context } from '@/store/store'

export type ComparisonState = 'update-available' | 'local-newer' | 'up-to-date'

/** Whether an install may start now, and if not, why and where that is resolved. */
export type UpdateGateResult =
  | { blocked: false }
  | {
      /**
       * The literal tells the two shapes apart: the reason and the counts can be read only after
       * `blocked` was checked.
       */
      blocked: true
      reason: string
      jobCount?: number
      openTicketCount?: number
      route?: PlainRouteName
      routeLabel?: string
    }

/** The desktop shell updates itself. This passes on what the user wants and takes in what the shell reports. */
export const updateService = {
  compareVersions,
  // A missing version counts as an empty one, which equals 0: "1.0" is newer than nothing, and
  // nothing is not newer than nothing.
  isNewerVersion: (a?: string, b?: string) => compareVersions(a, b) > 0,
  comparisonState,
  // Looked up at each call, so a bridge that appears or goes later is noticed.
  isUpdateApiAvailable: () => Boolean(window.updateAPI),
  evaluateUpdateGate,
  checkForUpdate,
  getCachedUpdate,
  getCurrentVersion,
  downloadUpdate: () => run('download'),
  installUpdate: () => run('install'),
  init,
}

/** Work that an install would interrupt. A print queue and a kitchen display report here once the client has them. */
export const updateGates = {
  printQueue: { count: async () => 0, work: 'background job', end: ' in progress' },
  kitchen: { count: async () => 0, work: 'open kitchen ticket', end: '' },
}

/** 1 when `a` is newer, -1 when `b` is. "1.2" equals "1.2.0". */
function compareVersions(a = '', b = ''): number {
  // Parts are compared as numbers, so "1.10" is above "1.9". `parseInt` stops at the first
  // character that is no digit: "3-beta" gives 3, while "v3" gives NaN and so 0.
  const [left, right] = [a, b].map((text) => text.split('.').map((part) => parseInt(part, 10) || 0)) as [
    number[],
    number[],
  ]
  // Runs to the end of the longer version, with 0 for parts that the shorter one lacks. The first
  // difference decides: for "1.99.99" against "2" it is 1 - 2, so the result is -1.
  for (let index = 0; index < Math.max(left.length, right.length); index += 1) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0)
    if (difference !== 0) return Math.sign(difference)
  }
  return 0
}

function comparisonState(latest: string, current: string): ComparisonState {
  const order = compareVersions(latest, current)
  if (order === 0) return 'up-to-date'
  return order > 0 ? 'update-available' : 'local-newer'
}

async function evaluateUpdateGate(): Promise<UpdateGateResult> {
  // A count that rejects is logged and taken as 0, so a broken check does not block the install.
  // It also keeps the `Promise.all` below from rejecting.
  const count = (gate: keyof typeof updateGates) =>
    updateGates[gate].count().catch((error: unknown) => {
      console.warn(`[updateService] ${gate} gate check failed:`, messageOf(error))
      return 0
    })
  const [jobCount, openTicketCount] = await Promise.all([count('printQueue'), count('kitchen')])
  // A gate without work gives an empty text, which is filtered out here; otherwise the joined
  // reason would hold a stray " / " and the gate would block without work.
  const reasons = [reason(jobCount, updateGates.printQueue), reason(openTicketCount, updateGates.kitchen)].filter(
    Boolean,
  )
  if (reasons.length === 0) return { blocked: false }
  return {
    blocked: true,
    reason: `${reasons.join(' / ')}. Finish or cancel them before installing.`,
    jobCount,
    openTicketCount,
    route: 'SystemSettings',
    routeLabel: 'Settings',
  }
}

/**
 * The plural "s" goes between `work` and `end`: 1 gives "1 background job in progress", 2 gives "2
 * background jobs in progress".
 */
const reason = (count: number, { work, end }: { work: string; end: string }) =>
  count > 0 ? `${count} ${work}${count === 1 ? '' : 's'}${end}` : ''

async function checkForUpdate(): Promise<UpdateInfo & { error?: string }> {
  try {
    // Without a bridge the answer is an empty object. It has no `ok`, so the store does not take
    // it for a failed check, which is `ok: false`.
    return (await window.updateAPI?.check()) ?? {}
  } catch (error) {
    console.warn('[updateService] check failed:', messageOf(error))
    return { ok: false, error: messageOf(error) }
  }
}

/** What the shell found when it last looked. */
async function getCachedUpdate(): Promise<UpdateInfo> {
  try {
    return (await window.updateAPI?.getCachedUpdate()) ?? {}
  } catch {
    // A failure here is silent: `init` skips an empty object just as if nothing had been found.
    return {}
  }
}

async function getCurrentVersion(): Promise<string> {
  // Without a shell the client's own version is the one that runs. With a shell that fails or
  // names none, the text is empty.
  if (!window.updateAPI) return clientVersion
  try {
    return (await window.updateAPI.getCurrentVersion()).currentVersion ?? ''
  } catch {
    return ''
  }
}

/**
 * Both operations share this path. The result has `ok: false` without a bridge, after a rejection
 * and when the shell answers nothing; the code tells the first two apart.
 */
async function run(operation: 'download' | 'install'): Promise<UpdateResult> {
  if (!window.updateAPI) return { ok: false, code: 'NO_API', message: 'updateAPI not available' }
  try {
    return (await window.updateAPI[operation]()) ?? { ok: false }
  } catch (error) {
    return { ok: false, code: 'EXCEPTION', message: messageOf(error) }
  }
}

/** Keeps the data store in step with the shell. Returns a function that unsubscribes. */
function init({ commit }: Pick<Context<unknown>, 'commit'>): () => void {
  const shell = window.updateAPI
  if (!shell) return () => undefined
  const subscriptions = subscribe(shell)
  // Asked only after subscribing, so that an event fired in the meantime is not missed. It is not
  // awaited, and `init` can return the unsubscriber at once.
  void getCachedUpdate().then((info) => {
    // An empty or failed answer is left out, because `take` would overwrite the known versions
    // with empty texts.
    if (Object.keys(info).length > 0 && info.ok !== false) take(info, info.isNewer)
  })
  return () => subscriptions.forEach((end) => end())

  function subscribe(shell: UpdateAPI) {
    return [
      shell.onAvailable((info) => info && take(info, true)),
      shell.onNotAvailable((info) => info && take(info, false)),
      shell.onProgress((event) => {
        if (!event) return
        commit('updates/setDownloading', true)
        // Kept between 0 and 100: a reported 130 becomes 100.
        commit('updates/setProgressPercent', Math.min(100, Math.max(0, toNumber(event.percent))))
      }),
      shell.onDownloaded((event) => {
        if (!event) return
        commit('updates/setDownloading', false)
        commit('updates/setDownloadedPath', event.path)
        // Path and checksum result are stored separately; the store counts the installer as
        // downloaded only when both are there.
        commit('updates/setDownloadedShaOk', event.sha256Ok)
      }),
      shell.onError((event) => {
        if (!event) return
        commit('updates/setDownloading', false)
        commit('updates/setError', { code: event.code || 'UNKNOWN', message: event.message ?? '' })
      }),
    ]
  }

  // `isAvailable` is passed apart from `isNewer`, because for the events it depends on which one
  // fired, and only for the cached answer on `isNewer`.
  function take({ currentVersion, latestVersion, isNewer, lastCheckedAt, meta }: UpdateInfo, isAvailable?: boolean) {
    commit('updates/setCurrentVersion', currentVersion)
    commit('updates/setLatestVersion', latestVersion)
    commit('updates/setIsNewer', isNewer)
    // A missing time or missing release details leave the earlier ones in place, unlike the
    // versions above, which their mutations then empty.
    if (lastCheckedAt) commit('updates/setLastCheckedAt', lastCheckedAt)
    if (meta) commit('updates/setMeta', meta)
    commit('updates/setAvailable', isAvailable)
  }
}
