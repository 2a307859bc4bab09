import type { Doubt } from '@/core/dialogs/doubts'
import type { DateRange } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { period } from '@/core/values/period'
import { readAccounts } from '@/shared/safes/payingAccounts'
import { readMovements } from '@/store/finance/safes'
import { bookedBefore } from '../spending/bookedBefore'
import { readExpenses } from '../spending/requests'
import type { Journal } from './journal'

/**
 * Two people may each enter one journal. What it puts on expense accounts stands among the expenses, and any other is looked
 * for among the movements of an account that holds money: no list has the rest. `rate` is that of the journal's currency.
 */
export async function processedBefore({ reason, dateTime, lines }: Journal, rate: number): Promise<Doubt | undefined> {
  const inBaseCurrency = (value: number) => roundAmount(value * rate)
  const expenses = lines.filter(({ debit, chartType }) => debit && chartType === 'Expense')
  if (expenses.length) {
    const bookings = expenses.map(({ account, value }) => ({ account, amount: inBaseCurrency(value), reason }))
    return bookedBefore('Manual journal', readExpenses, dateTime, ...bookings)
  }
  const safe = (await readAccounts())?.find(({ ChartName }) => lines.some(({ account }) => account === ChartName))
  const line = lines.find(({ account }) => account === safe?.ChartName)
  if (!safe || !line) return undefined
  const { account, debit, value } = line
  const read = async (range: DateRange = period.range) => {
    const movements = await readMovements({ chartID: safe.id, debit, closed: true }, range)
    return movements.map((movement) => ({ ...movement, ledgerID: movement.id, acc_name: account }))
  }
  return bookedBefore('Manual journal', read, dateTime, { account, amount: inBaseCurrency(value), reason })
}
