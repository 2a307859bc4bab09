import { backOffice, getList, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

/** Somebody who pays goods off before taking them home. The till keeps them, apart from the customer accounts. */
export interface LaybyCustomerRecord {
  id: number | string
  Name: string
  Cell_Number: string
  createdby: string
  TPIN: string
}

export interface LaybySaleRecord {
  id: number | string
  salenumber?: string
  /** Of a processed sale, like `status`. */
  invoiceNumber?: string
  status?: string
  date?: string
  amount?: number | string
  remainingAmount?: number | string | null
  SalesPerson?: string
  /** Months from `date` to pay it off in. */
  terms?: number | string
}

export interface LaybyPaymentRecord {
  id: number | string
  createdDate?: string
  paymentAmount?: number | string
  /** Stands for the amount where `paymentAmount` is missing or 0. */
  soldAmount?: number | string
  debtor_id?: string
  difference?: number | string
}

export async function readLaybyCustomers(): Promise<LaybyCustomerRecord[]> {
  return getList(backOffice`layby/${await storeDB()}/customers`, { orEmpty: true })
}

export async function linkDebtor(id: LaybyCustomerRecord['id'], debtorId: string): Promise<void> {
  await post(backOffice`layby/${await storeDB()}/customers/${id}/debtor-link`, { debtorId })
}

/** The pending sales, unless the processed ones are asked for. */
export async function readLaybySales(id: string, query?: { processed: true }): Promise<LaybySaleRecord[]> {
  return getList(backOffice`layby/${await storeDB()}/sales/customer/${id}`, { query, orEmpty: true })
}

export async function readLaybyPayments(id: string): Promise<LaybyPaymentRecord[]> {
  return getList(backOffice`layby/${await storeDB()}/payments/customer/${id}`, { orEmpty: true })
}
