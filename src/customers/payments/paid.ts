import { addYears } from 'date-fns'
import { backOffice, postForList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { extractDatePart, toDateText } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { DebtorPaymentRow } from '@/store/sales/debtors'

/** What a customer has paid since a day, in the account's currency. A cheque may be dated for a day to come. */
export async function readCustomerPayments(id: string, day: string) {
  const range = { from: extractDatePart(day), to: toDateText(addYears(new Date(), 1)) }
  const address = backOffice`debtor/${await storeDB()}/Payments`
  const payments = await postForList<DebtorPaymentRow>(address, { ...range, id }, { orEmpty: true })
  return payments.filter(isOwnStore).map(({ Date: paidOn, description, amount, User }) => ({
    date: paidOn,
    words: description ?? '',
    amount: toNumber(amount),
    user: User,
  }))
}
