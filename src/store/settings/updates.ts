/*
 * Keeps the state of the app's update for the screens to read. It is filled from two sides: the
 * actions clear the old error, call the update service and store a failure it returns, while the
 * service's `init` commits what the shell reports. A download therefore begins in an action but
 * normally ends with an event. Mutations turn missing values into the field's empty value, so the
 * getters need not deal with undefined.
 */
import type { UpdateInfo, UpdateResult } from '@/core/hosts/bridges'
import { toNumber } from '@/core/values/numbers'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

export interface UpdateFailure {
  /**
   * Set by the service or here, such as NO_API, EXCEPTION or CHECK_FAILED; it may be empty when a
   * failed result names none.
   */
  code: string
  message: string
}

interface State {
  /**
   * Set apart from `isNewer`: the shell's "available" event makes it true whatever `isNewer` says.
   */
  available: boolean
  currentVersion: string
  latestVersion: string
  isNewer: boolean
  /** Release details. */
  meta: UpdateInfo['meta'] | null
  downloading: boolean
  /**
   * Held as it was committed; the getter limits it to 0 to 100.
   */
  progressPercent: number
  /**
   * Empty until the shell reports a finished download.
   */
  downloadedPath: string
  /** The installer is what the maker signed. */
  downloadedShaOk: boolean
  lastCheckedAt: UpdateInfo['lastCheckedAt'] | null
  error: UpdateFailure | null
}

/**
 * A function, so that the first state and a later reset each start from a new object.
 */
const initial = (): State => ({
  available: false,
  currentVersion: '',
  latestVersion: '',
  isNewer: false,
  meta: null,
  downloading: false,
  progressPercent: 0,
  downloadedPath: '',
  downloadedShaOk: false,
  lastCheckedAt: null,
  error: null,
})

/** How the desktop app's own update stands. The shell's events fill it; elsewhere it stays empty. */
export const updatesModule = defineModule({
  lifetime: 'page',
  state: initial,

  getters: {
    updatesAvailable: (state: State) => state.available,
    updatesCurrentVersion: (state: State) => state.currentVersion,
    updatesLatestVersion: (state: State) => state.latestVersion,
    updatesIsNewer: (state: State) => state.isNewer,
    updatesMeta: (state: State) => state.meta,
    updatesDownloading: (state: State) => state.downloading,
    updatesProgressPercent: (state: State) => Math.min(100, Math.max(0, state.progressPercent)),
    updatesDownloadedPath: (state: State) => state.downloadedPath,
    updatesDownloadedShaOk: (state: State) => state.downloadedShaOk,
    updatesLastCheckedAt: (state: State) => state.lastCheckedAt,
    updatesError: (state: State) => state.error,
    // Needs both the path and a matching checksum, so a file that failed the check is not offered
    // as ready.
    updatesIsDownloaded: (state: State) => Boolean(state.downloadedPath) && state.downloadedShaOk,
  },

  mutations: {
    setAvailable(state: State, value?: boolean) {
      state.available = Boolean(value)
    },
    setCurrentVersion(state: State, value?: string) {
      state.currentVersion = value || ''
    },
    setLatestVersion(state: State, value?: string) {
      state.latestVersion = value || ''
    },
    setIsNewer(state: State, value?: boolean) {
      state.isNewer = Boolean(value)
    },
    setMeta(state: State, value?: State['meta']) {
      state.meta = value || null
    },
    setDownloading(state: State, value?: boolean) {
      state.downloading = Boolean(value)
    },
    setProgressPercent(state: State, value?: number | string) {
      state.progressPercent = toNumber(value)
    },
    setDownloadedPath(state: State, value?: string) {
      state.downloadedPath = value || ''
    },
    setDownloadedShaOk(state: State, value?: boolean) {
      state.downloadedShaOk = Boolean(value)
    },
    setLastCheckedAt(state: State, value?: State['lastCheckedAt']) {
      state.lastCheckedAt = value || null
    },
    setError(state: State, value?: UpdateFailure | null) {
      state.error = value || null
    },
    // Copies the initial values onto the existing state instead of replacing it, which a mutation
    // could not do by assigning its parameter.
    reset: (state: State) => void Object.assign(state, initial()),
  },

  actions: {
    /** The result of the check arrives through the shell's events. */
    async checkForUpdate({ commit }: Context<State>): Promise<UpdateInfo & { error?: string }> {
      // Clears the failure of an earlier attempt, which would otherwise still show after a check
      // that succeeds.
      commit('updates/setError', null)
      const result = await (await service()).checkForUpdate()
      // Compared with false on purpose: without a shell the result is an empty object, and that is
      // no failure.
      if (result.ok === false)
        commit('updates/setError', { code: 'CHECK_FAILED', message: result.error || 'Could not check for updates.' })
      return result
    },
    async downloadUpdate({ commit }: Context<State>): Promise<UpdateResult> {
      commit('updates/setError', null)
      // Set before the service is called, so the display changes at once and starts from 0 rather
      // than from the last download's percentage.
      commit('updates/setDownloading', true)
      commit('updates/setProgressPercent', 0)
      const result = await (await service()).downloadUpdate()
      // Here a missing `ok` counts as a failure too. After a success `downloading` stays true,
      // until the shell's downloaded or error event ends it.
      if (!result.ok) {
        commit('updates/setDownloading', false)
        commit('updates/setError', { code: result.code ?? '', message: result.message ?? '' })
      }
      return result
    },
    // Commits nothing: a failure is only in the returned result, and the caller has to show it.
    async installUpdate(_: Context<State>): Promise<UpdateResult> {
      return (await service()).installUpdate()
    },
  },
})

/**
 * Loads the service on the first call; later calls get the same module again.
 */
const service = async () => (await import('./updateService')).updateService
