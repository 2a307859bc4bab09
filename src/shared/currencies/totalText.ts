import { currencySymbol, formatCurrency, phrase } from '@/core/values/format'

/** What a document comes to, in its own currency, or in the store's where the service names none. */
export const totalText = (total: number | string, symbol: string | null | undefined) =>
  formatCurrency(total, 2, symbol || currencySymbol.value)

/** For the question before a booking is taken back, where a press on the wrong line still shows. */
export const bookedBack = (what: string, amount: string) =>
  phrase`${what}: ${amount} are booked back. You won't be able to revert this!`
