import { shallowRef, type Ref } from 'vue'
import { renewDate } from '@/core/dialogs/proposedDate'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { keepChanges } from '@/shared/capture/keptChanges'
import type { VatPair } from './vatPair'

interface PurchaseDraft {
  account: string | null
  category: string | null
  amounts: VatPair
  date: string
  reason: string
}

/**
 * Keeps a purchase that is half entered, since a phone may drop the page, and a missing category is created on another
 * screen. A proposed date is not kept before the purchase is sent: call what this answers then. Should the page go before
 * the service has answered, what may be booked is found by its day.
 */
export function keepPurchase<Draft extends PurchaseDraft>(
  name: string,
  purchase: Ref<Draft>,
  blank: () => Draft,
): () => void {
  const isDateProposed = renewDate(purchase, 'date', blank)
  const sent = shallowRef<Draft>()

  function changes(): Partial<Draft> | null {
    const { date, amounts, ...typed } = purchase.value
    if (!amounts.inclusive && !Object.values(typed).some(Boolean)) return null
    const isNewDateMeant = isDateProposed() && sent.value !== purchase.value
    return { ...purchase.value, date: isNewDateMeant ? undefined : date }
  }

  keepChanges({
    name,
    changes: () => {
      const draft = changes()
      return draft && { draft }
    },
    goOn: ({ draft }) => Object.assign(purchase.value, draft),
    describe: ({ draft: { amounts, category, account, reason } }) =>
      [amounts?.inclusive && formatCurrency(amounts.inclusive, 2, currencySymbol.value), category, account, reason]
        .filter(Boolean)
        .join(', '),
  })
  return () => (sent.value = purchase.value)
}
