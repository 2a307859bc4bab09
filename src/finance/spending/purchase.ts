import { ref, type Ref } from 'vue'
import { onReopened } from '@/core/dialogs/dialogs'
import type { Doubt } from '@/core/dialogs/doubts'
import { useLoad } from '@/core/kit/load'
import { mayBeBooked, type BookingName } from '@/core/requests/repeats'
import { extractDatePart, type DateRange } from '@/core/values/dates'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { keepEntry } from '@/shared/keptWork/keptEntry'
import { bookMoney, readWithForm } from '@/shared/safes/bookMoney'
import { overdraft } from '@/shared/safes/overdraw'
import { readAccounts } from '@/shared/safes/payingAccounts'
import { unlikelyDate } from '@/shared/safes/unlikelyDate'
import type { SpendingRow } from './accountTotals'
import { bookedBefore } from './bookedBefore'
import { wholeDay } from './requests'
import { amountsToSend, type VatPair } from './vatPair'

interface PurchaseDraft {
  /** Name of the account that pays. */
  account: string | null
  /** Name of the account that it is booked on. */
  category: string | null
  amounts: VatPair
  invoiceNumber: string
  date: string
  reason: string
}

interface PurchaseForm<Draft> {
  /** Tells what is kept of it from other forms. */
  name: string
  blank: () => Draft
  /** The entries among which it stands once it is booked. */
  readEntries: (range: DateRange) => Promise<SpendingRow[]>
}

interface Payment {
  /** As its request names it. */
  books: BookingName
  /** Petty cash pays it once it is approved, so it takes nothing out of an account yet. */
  isRequest?: boolean
  doubts?: (Doubt | undefined)[]
  send: () => Promise<unknown>
}

/** An expense or an asset while it is captured: its entries, which outlive a closed dialog, and the way to book them. */
export function usePurchase<Draft extends PurchaseDraft>({ name, blank, readEntries }: PurchaseForm<Draft>) {
  const purchase = ref(blank()) as Ref<Draft>
  const settleEntry = keepEntry({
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
    isBegun: ({ date: _date, amounts, ...typed }) => Boolean(amounts.inclusive) || Object.values(typed).some(Boolean),
  })

  const accounts = useLoad(readAccounts, [])
  onReopened(() => accounts.run())
  const dayOf = ({ date }: Draft) => extractDatePart(date)
  const listed = readWithForm(
    () => dayOf(purchase.value),
    (day) => readEntries(wholeDay(day)),
  )
  /** What was booked here, with the number of its receipt: the lists don't state it, and equal wages look alike there. */
  const receipts: { number: string; booking: string }[] = []

  /** Only a success empties the form. False when the user thought better of it. */
  async function pay({ books, isRequest = false, doubts = [], send }: Payment): Promise<boolean> {
    const { account, category, amounts, invoiceNumber: number, date, reason } = purchase.value
    const amount = toNumber(amountsToSend(amounts).inclusive)
    const booking = JSON.stringify([dayOf(purchase.value), category, amount, reason])
    const others = receipts.filter((one) => one.booking === booking && one.number !== number)
    const noteReceipt = () => receipts.push({ number, booking })
    const wasLost = await mayBeBooked(books)
    const isBooked = await bookMoney({
      books,
      repeated: bookedBefore(await listed(), [{ account: category, amount, reason }], others.length),
      doubts: [...doubts, isRequest ? undefined : overdraft(accounts.value, account, { amount }), unlikelyDate(date)],
      settle(isKnown) {
        settleEntry(isKnown)
        if (isKnown && wasLost) noteReceipt()
      },
      send,
    })
    if (!isBooked) return false
    if (!isRequest) noteReceipt()
    purchase.value = blank()
    return true
  }

  return { purchase, accounts, pay }
}
