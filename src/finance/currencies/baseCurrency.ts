import { confirmed } from '@/core/dialogs/questions'
import type { CurrencyRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { getters } from '@/store/store'

type Candidate = Omit<CurrencyRecord, 'id'> & Partial<CurrencyRecord>

/** One press on a switch would turn all money of the shop into another currency, and the rates between them are lost. */
export async function mayBecomeBase({ id, Name, Symbol, Base }: Candidate): Promise<boolean> {
  const base = getters.getStoreCurrencies.find((other) => isSet(other.Base))
  if (!isSet(Base) || !base || base.id === id) return true
  return confirmed({
    title: 'Change the base currency?',
    text: phrase`Every price, cost and account without a currency of its own is kept in ${base.Name} (${base.Symbol}). From then on it counts as ${Name} (${Symbol}), and the rate between them is gone.`,
    icon: 'warning',
    confirm: 'Change It',
    cancel: 'Cancel',
    danger: true,
  })
}
