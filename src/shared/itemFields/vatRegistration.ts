import { isRecord } from '@/core/values/shapes'
import { franchise, get } from '@/core/requests/http'
import { useLoad } from '@/core/kit/load'
import { taxNumberOf } from '@/store/session/root'
import { dispatch, getters } from '@/store/store'

/** The last answer for each store: what hangs on it is there at once when the next item opens. */
const lastAnswers = new Map<string, boolean>()

/**
 * Whether the revenue authority has the current store registered for VAT, asked when a form opens. Until somebody knows,
 * `value` is undefined; whoever saves waits for `answered` first.
 */
export function useVatRegistration() {
  const store = getters.getCurrentStore?.StoreDB ?? ''
  const registration = useLoad<boolean | undefined>(
    async () => {
      const isRegistered = await isVatRegistered()
      if (store) lastAnswers.set(store, isRegistered)
      return isRegistered
    },
    lastAnswers.get(store),
    { immediate: false },
  )

  const { retry } = registration
  let running = registration.run()
  return Object.assign(registration, { answered: () => running, retry: () => (running = retry()) })
}

async function isVatRegistered(): Promise<boolean> {
  const tpin = await taxNumber()
  if (!tpin) return false
  const reply = await get(franchise`AndroidLogin/TPIN/${tpin}`)
  return (
    isRecord(reply) &&
    String(reply.taxTypes ?? '')
      .toLowerCase()
      .includes('value added tax')
  )
}

async function taxNumber(): Promise<string> {
  const { vatNumber } = (await dispatch('getOnlineSettings1')) ?? {}
  return String(vatNumber ?? '').trim() || taxNumberOf((await dispatch('getCustomerDetails'))?.Addr3)
}
