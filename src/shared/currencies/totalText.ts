import { currencySymbol, formatCurrency } from '@/core/values/format'

/** What a document comes to, in its own currency, or in the store's where the service names none. */
export const totalText = (total: number | string, symbol: string | null | undefined) =>
  formatCurrency(total, 2, symbol || currencySymbol.value)
