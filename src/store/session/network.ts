/*
 * Keeps whether the device is online, and over what kind of connection, in the store. Starting the
 * monitoring listens to the window's events and, in the phone wrapper, also to the network plugin;
 * both end in the same mutation. The handles needed to stop listening live outside the state, so a
 * repeated start can replace the earlier listeners.
 */
import type { PluginListenerHandle } from '@capacitor/core'
import type { ConnectionStatus } from '@capacitor/network'
import { isPhoneWrapper } from '@/core/hosts/host'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

interface State {
  isOnline: boolean
  /** "wifi", "cellular", ...: known on phones only. */
  connectionType: string | null
}

let windowEvents: AbortController | undefined
let phoneListener: PluginListenerHandle | undefined

/** Whether the device is online. */
export const networkModule = defineModule({
  lifetime: 'page',
  state: (): State => ({ isOnline: navigator.onLine, connectionType: null }),
  getters: {
    getIsOnline: (state: State) => state.isOnline,
    getConnectionType: (state: State) => state.connectionType,
  },
  mutations: {
    SET_NETWORK_STATUS(
      state: State,
      { isOnline, connectionType }: { isOnline: boolean; connectionType?: string | null },
    ) {
      state.isOnline = isOnline
      // A caller that leaves the type out clears it: going offline turns "wifi" into null.
      state.connectionType = connectionType ?? null
    },
  },
  actions: {
    async initNetworkMonitoring({ commit, state }: Context<State>): Promise<void> {
      // Ends the window listeners of an earlier start; otherwise each start would add another
      // pair.
      windowEvents?.abort()
      windowEvents = new AbortController()
      const { signal } = windowEvents
      window.addEventListener(
        'online',
        () => commit('network/SET_NETWORK_STATUS', { isOnline: true, connectionType: state.connectionType }),
        { signal },
      )
      window.addEventListener('offline', () => commit('network/SET_NETWORK_STATUS', { isOnline: false }), { signal })

      const take = ({ connected, connectionType }: ConnectionStatus) =>
        commit('network/SET_NETWORK_STATUS', { isOnline: connected, connectionType })
      // If the plugin cannot be loaded or refuses the listener, the browser's own flag decides.
      try {
        if (isPhoneWrapper()) await followPhone(take)
        else commit('network/SET_NETWORK_STATUS', { isOnline: navigator.onLine })
      } catch (reason) {
        console.warn('The phone does not tell its network status:', reason)
        commit('network/SET_NETWORK_STATUS', { isOnline: navigator.onLine })
      }
    },
    async stopNetworkMonitoring(_: Context<State>): Promise<void> {
      await leavePhone()
    },
  },
})

async function followPhone(take: (status: ConnectionStatus) => void): Promise<void> {
  const { Network } = await import('@capacitor/network')
  // The old listener goes before the new one is stored, since its handle would be overwritten and
  // could no longer be removed.
  await leavePhone()
  // The listener only tells of changes, so the present status is asked for once; a failure here
  // does not prevent listening.
  const status = await Network.getStatus().catch(() => null)
  if (status) take(status)
  phoneListener = await Network.addListener('networkStatusChange', take)
}

async function leavePhone(): Promise<void> {
  const listener = phoneListener
  // Cleared before the wait, so that a second call in the meantime does not remove the same
  // listener again.
  phoneListener = undefined
  await listener?.remove().catch(() => undefined)
}
