import { findRow, type Current } from '@/core/kit/record/record'
import type { CurrencyRecord } from '@/core/storage/records'
import { dispatch, getters } from '@/store/store'

/** How one of the store's currencies is read and saved: `useRecord(storedCurrency(id))`. */
export const storedCurrency = (id: CurrencyRecord['id']) => ({
  read: async () => {
    await dispatch('getAllCurrencies')
    return findRow(getters.getStoreCurrencies, (currency) => currency.id === id)
  },
  save: (currency: Current<CurrencyRecord>) => dispatch('updateCurrency', currency),
  labels: { Name: 'Currency Name', Symbol: 'Currency Symbol', Rate: 'Currency Rate', Base: 'Base Currency' },
})
