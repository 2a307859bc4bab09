/*
 * Opens pages of other platforms on behalf of the signed-in account, in two ways. The franchise
 * platforms get the route and the stored account record encoded in the query of a configured page.
 * The online store instead gets a token that the back office issues for a user and a store, sent
 * as a form field: through the desktop shell if it offers that, otherwise by a form in the page.
 */
import { encodeRecord } from '@/core/values/base64'
import { serviceAddress } from '@/core/requests/addresses'
import { currentHost } from '@/core/hosts/host'
import { backOffice, post } from '@/core/requests/http'
import { openConfiguredPage } from '@/core/navigation/links/configuredPages'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import type { EmployeeRecord, StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

/** A page of another platform of the same maker. */
export interface PlatformPage {
  name: string
  params?: Record<string, unknown>
  query?: Record<string, unknown>
  storeDB?: string
}

export interface OnlineStoreAdmin {
  storeDb?: string
  storeDB?: string
  username?: string
  user?: Partial<EmployeeRecord> & { username?: string; name?: string }
}

export interface HandOffToken {
  token: string
  expiresIn?: unknown
}

type State = object

/** Opens the maker's other platforms for the signed-in account. No password ever goes into an address. */
export const platformsModule = defineModule({
  lifetime: 'page',
  state: (): State => ({}),

  actions: {
    async openFranchisePlatform(_: Context<State>, route: PlatformPage = { name: 'dashboard' }): Promise<void> {
      // The store of the route's params goes before that of the route: 'a' in params and 'b'
      // beside them give 'a', and neither gives an empty string.
      const storeDB = (route.params as Partial<StoreRecord> | undefined)?.StoreDB ?? route.storeDB ?? ''
      openWithAccount('analyticsPlatformBaseUrl', { route, storeDB, auth: await Storage.getMobileUser() })
    },
    async openFranchisePlatformNew(_: Context<State>, route: PlatformPage = { name: 'home' }): Promise<void> {
      openWithAccount('legacyReportsBaseUrl', { route, auth: await Storage.getMobileUser() })
    },
    async openOnlineStoreAdmin(_: Context<State>, request: OnlineStoreAdmin = {}): Promise<HandOffToken> {
      // Either spelling is accepted; an empty one falls through to the current store.
      const storeDb = request.storeDb || request.storeDB || (await Storage.getCurrentStoreDB())
      if (!storeDb) throw new Error('Select a store first to manage the online store.')
      const user: OnlineStoreAdmin['user'] = request.user ?? (await Storage.getCurrentUser()) ?? {}
      // The first name that is not empty counts, with a name given in the request ahead of the
      // employee's.
      const username = request.username || user.Username || user.username || user.Name || user.name
      if (!username) throw new Error('Your session is missing a username. Please log in again.')
      // An empty answer becomes an empty object, so that it ends in the error about the token
      // below and not in a failed destructuring.
      const { token, expiresIn } =
        (await post<HandOffToken | null>(backOffice`api/v2/qorvstore/token`, { username, storeDb }, { as: 'read' })) ??
        {}
      if (!token) throw new Error('No handoff token was returned from the server.')
      await postToken(`${onlineStoreRoot()}/qorv-store/v1/admin/auth/handoff`, token)
      return { token, expiresIn }
    },
  },
})

function openWithAccount(platform: 'analyticsPlatformBaseUrl' | 'legacyReportsBaseUrl', record: object): void {
  openConfiguredPage(platform, { query: `auth=${encodeRecord(record)}` })
}

/**
 * The slashes at the end must go first, as the second pattern matches only at the very end:
 * "host/qorv-store/" becomes "host/qorv-store", then "host". The caller adds that segment itself,
 * so it appears once whether or not the setting contains it.
 */
const onlineStoreRoot = () =>
  serviceAddress('qorvstoreBaseUrl')
    .replace(/\/+$/, '')
    .replace(/\/qorv-store$/i, '')

async function postToken(address: string, token: string): Promise<void> {
  const openForm = window.shellBridge?.openExternalPostForm
  // A desktop shell without this function falls back to the form in the page.
  if (currentHost() !== 'desktop' || !openForm) return submitForm(address, token)
  // A rejected call takes the same shape as a refusal by the shell, so both are handled below.
  const answer = await unlessStopped(openForm(address, { token })).catch((error: Error) => ({
    ok: false,
    error: error.message,
  }))
  if (answer?.ok) return
  // Recognised by the wording of the error alone, so the text and the channel name must stay as
  // the shell reports them.
  const isOldShell = answer?.error?.includes("No handler registered for 'app:openExternalPostForm'")
  throw new Error(
    isOldShell
      ? 'Please update the desktop app: close it, open it again, then try once more.'
      : answer?.error || 'Failed to open online store handoff.',
  )
}

/** In the phone the online store takes the client's place, elsewhere it gets a tab of its own. */
function submitForm(address: string, token: string): void {
  const form = Object.assign(document.createElement('form'), {
    method: 'post',
    action: address,
    target: currentHost() === 'phone' ? '_self' : '_blank',
  })
  form.append(Object.assign(document.createElement('input'), { type: 'hidden', name: 'token', value: token }))
  // A browser submits only a form that is part of the document; once submitted, it can be taken
  // out again at once.
  document.body.append(form)
  form.submit()
  form.remove()
}
