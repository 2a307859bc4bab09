import { quietly } from '@/core/failures/errorHandler'
import { useLoad } from '@/core/kit/load'
import { storeDB } from '@/core/storage/currentSession'
import { isRecord } from '@/core/values/shapes'
import { askAboutTaxNumber, paysVat, RefusedTaxNumber } from '@/store/fiscal/tax'
import { registrationDetails, taxNumberOf } from '@/store/session/root'
import { dispatch, getters } from '@/store/store'

/** Milliseconds that a save waits for the look-up, and that the look-up waits for the store's settings. */
const patience = { save: 5000, settings: 3000 }

/** The last answer for each store, so that the VAT fields are there at once when the next form opens. */
const lastAnswers = new Map<string, boolean>()

/**
 * Whether a store, the current one unless named, is registered for VAT, asked when a form opens. `value` is undefined while nobody knows, and
 * only `false` may change what is saved.
 *
 *     const registration = useVatRegistration()
 *     const ready = readyToSave(item, await registration.answer())
 */
export function useVatRegistration(database?: string) {
  const store = database ?? getters.getCurrentStore?.StoreDB ?? ''
  const registration = useLoad<boolean | undefined>(
    async () => {
      const isRegistered = await isStoreVatRegistered(database)
      if (store) lastAnswers.set(store, isRegistered)
      return isRegistered
    },
    lastAnswers.get(store),
    { immediate: false },
  )

  const { retry } = registration
  let running = registration.run()
  return Object.assign(registration, {
    retry: () => (running = retry()),
    /** What is known once the look-up has ended, or after a few seconds. Never fails. */
    async answer(): Promise<boolean | undefined> {
      await within(patience.save, running)
      return registration.value
    },
  })
}

export type VatRegistration = ReturnType<typeof useVatRegistration>

/** Goes by the tax number of the online settings, else by that of the registration. Fails when nobody can tell. */
export async function isStoreVatRegistered(database?: string): Promise<boolean> {
  const settings = await within(patience.settings, quietly(dispatch('getOnlineSettings', database)))
  const tpin =
    String(settings?.vatNumber ?? '').trim() ||
    taxNumberOf((await registrationDetails(database ?? (await storeDB())))?.Addr3)
  if (tpin) return isVatRegistered(tpin)
  if (!isRecord(settings)) throw new Error('The tax number of this store could not be read.')
  return false
}

/**
 * Whether the revenue authority has a tax number registered for VAT. Only the record of a taxpayer, with or without
 * `taxTypes`, and the refusal of an unknown number are answers: anything else fails, so that it is never taken for
 * "not registered".
 */
export async function isVatRegistered(tpin: string): Promise<boolean> {
  // "N/A" is no number, and its slash alone would make some servers refuse the request.
  if (!/\d/.test(tpin)) return false
  const reply = await askAboutTaxNumber(tpin).catch(invalidIfRefused)
  const { tpin: number, taxPayerName, taxTypes } = isRecord(reply) ? reply : {}
  if (number || taxPayerName || taxTypes) return paysVat({ taxTypes })
  if (/Invalid TPIN|Send TPIN:/.test(JSON.stringify(reply ?? ''))) return false
  throw new Error('The revenue authority gave no answer about this tax number.')
}

function invalidIfRefused(failure: unknown): string {
  if (failure instanceof RefusedTaxNumber) return 'Invalid TPIN'
  throw failure
}

/** The result, or nothing when it takes longer. */
function within<Result>(milliseconds: number, work: Promise<Result>): Promise<Result | undefined> {
  return Promise.race([work, new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds))])
}
