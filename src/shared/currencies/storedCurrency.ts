import { CanceledError } from 'axios'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { findRow, type Current } from '@/core/kit/record/record'
import type { CurrencyRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { isFarOff } from '@/shared/slips/farOff'
import { formatMoney } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { dispatch, getters } from '@/store/store'

/** How one of the store's currencies is read and saved: `useRecord(storedCurrency(id))`. */
export const storedCurrency = (id: CurrencyRecord['id']) => ({
  read: async () => {
    await dispatch('getAllCurrencies')
    return findRow(getters.getStoreCurrencies, (currency) => currency.id === id)
  },
  async save(currency: Current<CurrencyRecord>, stored: CurrencyRecord) {
    if (!(await isMeant(rateDoubt(currency, stored)))) throw new CanceledError('Not saved.')
    await dispatch('updateCurrency', currency)
  },
  labels: { Name: 'Currency Name', Symbol: 'Currency Symbol', Rate: 'Currency Rate', Base: 'Base Currency' },
})

/**
 * A lost decimal point would pay and price everything in this currency a hundred times over. A rate of 1 is what the switch
 * "Base Currency" leaves behind.
 */
function rateDoubt({ Symbol, Rate, Base }: CurrencyRecord, stored: CurrencyRecord): Doubt | undefined {
  const [before, now] = [stored.Rate, Rate].map((rate) => toNumber(rate)) as [number, number]
  if (!before || !now || before === now || isSet(Base)) return undefined
  if (now !== 1 && !isFarOff('rate', now, before)) return undefined
  return {
    title: 'Change the rate by so much?',
    text: `${Symbol} 1 was ${formatMoney(before, 8)}, and will be ${formatMoney(now, 8)}.`,
    confirm: 'Change',
    cancel: 'Cancel',
  }
}
