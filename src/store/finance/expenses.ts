import { actingUser, storeDB } from '@/core/storage/currentSession'
import { backOffice, getList, post, tickets } from '@/core/requests/http'
import type { BookingName } from '@/core/requests/repeats'
import { extractDatePart } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { defineModule } from '@/store/registry'
import type { AssetCategoryRow } from './assets'
import { pay, type PaymentRoute } from './pettyCash'
import type { Context } from '@/store/store'

/** An expense as it is captured, in the base currency. The screen works out both amounts. */
export interface ExpenseForm extends Omit<PaymentRoute, 'rate' | 'supplierCurrency'> {
  SupID?: string | null
  ExclAmout?: number | string
  invoiceNumber?: string
  /** Name of the safe or account that pays. */
  PaidFrom?: string
  /** Ticket of the job that it was spent on. */
  jobCard?: number | string | null
  /** "yyyy-MM-dd HH:mm:ss" */
  date: string
  Store: boolean
  hasVat: boolean
  /** Name of the expense account. */
  Expense?: string
  subType?: string
}

/** An invoice for something other than stock. */
export interface OtherInvoiceForm {
  finDep?: string
  expenseType?: string
  description?: string
  supplier?: string
  total?: number | string
  hasVat?: boolean
  created?: string
}

export interface JobCard {
  id: number | string
  customerName: string
  status: string
  title: string
  assignedTo: string
}

/** Tells an expense from others, by whichever way it is paid. The time of day doesn't make it another one. */
export const expenseKey = ({ InclAmount, Expense, invoiceNumber, Reason, date }: ExpenseForm) =>
  [toNumber(InclAmount), Expense, invoiceNumber, Reason, extractDatePart(date)].join()

export const expenseName = ({ SupID, Expense, InclAmount, invoiceNumber, Reason }: ExpenseForm): BookingName => [
  'Expense',
  SupID ?? Expense,
  InclAmount,
  invoiceNumber,
  Reason,
]

/** What the store spends on anything but stock. */
export const expenseModule = defineModule({
  state: () => ({}),

  actions: {
    async captureExpense(context: Context<object>, form: ExpenseForm): Promise<void> {
      const { SupID, InclAmount, ExclAmout, invoiceNumber, PaidFrom, jobCard, date, Store, hasVat, Expense, Reason } =
        form
      const User = await actingUser()
      const body = {
        SupID,
        InclAmount,
        ExclAmout,
        invoiceNumber,
        PaidFrom,
        jobCard,
        date,
        Store,
        hasVat,
        SupPayment: false,
        Expense,
        Reason,
        User,
      }
      const url = backOffice`Payments/${await storeDB()}/ExpensePayment`
      await pay(context, form, {
        expenseType: Expense ?? '',
        subType: form.subType,
        autoApprove: false,
        books: expenseName(form),
        expense: expenseKey(form),
        url,
        body,
      })
    },
    async CreateOtherInvoice(_: Context<object>, invoice: OtherInvoiceForm): Promise<void> {
      const body = { ...invoice, hasVat: invoice.hasVat ?? false, user: await actingUser() }
      const books = `${invoice.description} from ${invoice.supplier}`
      await post(backOffice`purchaseOrder/${await storeDB()}/createOrder`, body, { books })
    },

    /** Names of the expense accounts that match. */
    async searchExpenseAccounts(_: Context<object>, accountName: string): Promise<string[]> {
      return getList(backOffice`chartOfAccounts/${await storeDB()}/searchExpenseAccounts`, { query: { accountName } })
    },
    async searchExpenses({ dispatch }: Context<object>): Promise<string[]> {
      return dispatch('searchExpenseAccounts', '')
    },
    /** The categories of fixed assets, in spite of its name. */
    async searchExpenseAccountss(_: Context<object>): Promise<AssetCategoryRow[]> {
      return getList(backOffice`assets/${await storeDB()}/getAll`)
    },
    async searchJobCards(_: Context<object>, search: string): Promise<JobCard[]> {
      return getList(tickets`ticket/basicSearch`, { query: { search } })
    },
  },
})
