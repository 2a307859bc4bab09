import { backOffice, getList, post } from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { CategoryEntry } from '../categories/category'

/** The category's other fields travel back as they came. */
export interface ExpenseAccountRow {
  chartName: string
  chart_id?: number | string
  chartID?: number | string
  chartId?: number | string
  currency: string
  type: string
  Archive?: boolean | number
}

export const chartIdOf = (row: ExpenseAccountRow) => row.chart_id ?? row.chartID ?? row.chartId

export async function readExpenseAccounts(archived: boolean): Promise<ExpenseAccountRow[]> {
  return getList(backOffice`expenseAccounts/${await storeDB()}/getAll`, { query: { archived } })
}

/** `department` makes it an account of the cost of sales, also where it is null. */
export function createExpenseAccount({ name, currency }: CategoryEntry, department?: string | null): Promise<void> {
  return write({ safeName: name, currency, department })
}

/** The service finds the account by its id and the name that it had. */
export function editExpenseAccount(row: Current<ExpenseAccountRow>, stored: ExpenseAccountRow): Promise<void> {
  return write({ ...row, ...identityOf(stored) })
}

export function archiveExpenseAccount(row: Current<ExpenseAccountRow>): Promise<void> {
  return write({ ...row, ...identityOf(row), isDefault: false, archive: true, archived: true })
}

/** Without its id, a change would create a second account. */
function identityOf(row: ExpenseAccountRow) {
  const chartID = chartIdOf(row)
  if (!chartID) throw new Error('No chart ID found for this expense category')
  return { safeName: row.chartName, chartID }
}

/** One operation creates, edits and archives: the body tells them apart. */
async function write(body: object): Promise<void> {
  const user = await actingUser()
  if (!user) throw new Error('Your session has expired. Please sign in again before continuing.')
  await post(backOffice`chartOfAccounts/${await storeDB()}/createExpense`, { ...body, user })
}
