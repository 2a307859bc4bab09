/*
 * Hands a purchase to `keepEntry`, with the facts that describe it and the rule for when it counts
 * as begun.
 */
import type { Ref } from 'vue'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { keepEntry } from '@/shared/keptWork/keptEntry'
import type { VatPair } from './vatPair'

interface PurchaseDraft {
  account: string | null
  category: string | null
  amounts: VatPair
  date: string
  reason: string
}

/** Keeps a purchase that is half entered. Call what this answers as `keepEntry` says. */
export function keepPurchase<Draft extends PurchaseDraft>(
  name: string,
  purchase: Ref<Draft>,
  blank: () => Draft,
): () => void {
  return keepEntry({
    name,
    entry: purchase,
    blank,
    dateKey: 'date',
    facts: ({ amounts, category, account, reason }) => [
      amounts.inclusive && formatCurrency(amounts.inclusive, 2, currencySymbol.value),
      category,
      account,
      reason,
    ],
    // A date alone begins nothing. `amounts` is an object and would count as filled even when
    // blank, so only its inclusive amount is looked at.
    isBegun: ({ date: _date, amounts, ...typed }) => Boolean(amounts.inclusive) || Object.values(typed).some(Boolean),
  })
}
