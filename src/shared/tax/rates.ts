import { useLoad } from '@/core/kit/load'
import { dispatch } from '@/store/store'

/**
 * Tax labels and currencies arrive with the store, and may have failed to. Without them VAT would count as 0 and every
 * exchange rate as 1, so whatever computes with them waits for this first: it asks again for a missing list, and fails
 * when one can't be had. A screen that loads a record makes it part of that load:
 *
 *     const [order] = await Promise.all([readOrder(number), requireRates()])
 */
export async function requireRates(): Promise<void> {
  await Promise.all([dispatch('requireTaxLabels'), dispatch('requireCurrencies')])
}

/**
 * The same for a form that loads no record:
 *
 *     const rates = useRates()
 *     <LoadFailure :load="rates" /> <form v-if="rates.isLoaded">
 */
export const useRates = () => useLoad(requireRates, undefined)
