import type { Doubt } from '@/core/dialogs/doubts'
import { storeDB } from '@/core/storage/currentSession'
import { stored } from '@/core/storage/stored'
import { displayDay } from '@/core/values/dates'

/** A payment to a supplier, written as the supplier's list will show it once a manager has approved it. */
export interface RequestedPayment {
  /** Given where neither a voucher nor an order names the supplier. */
  supplier?: string
  Reason: string
  InvoiceNumber: string
  Inclusive: number
  Date: string
  User: string
}

/**
 * Neither a list nor a balance shows a payment until a manager has approved it, so it is soon sent a second time. The
 * device remembers what was sent from each store in the last week.
 */
interface SentPayment {
  on: string
  /** What tells an expense from others. */
  expense?: string
  toSupplier?: RequestedPayment
}

const week = 7 * 24 * 60 * 60 * 1000

async function readSent() {
  const place = stored.unfinished('approvals', await storeDB())
  const sent = (place.read<SentPayment[]>() ?? []).filter(({ on }) => Date.now() - Date.parse(on) < week)
  return { place, sent }
}

export async function requestedPayments(supplier: string): Promise<RequestedPayment[]> {
  const { sent } = await readSent()
  return sent
    .flatMap(({ toSupplier }) => toSupplier ?? [])
    .filter((payment) => (payment.supplier ?? supplier) === supplier)
}

/** Whether it is sent once more or paid directly: once both are approved and paid, the money is gone twice. */
export async function sentBefore(expense: string): Promise<Doubt | undefined> {
  const { sent } = await readSent()
  const before = sent.findLast((one) => one.expense === expense)
  if (!before) return undefined
  return {
    title: 'Sent before?',
    text: `The same expense was sent for approval on ${displayDay(before.on)}. Once that is approved too, it is paid twice.`,
    confirm: 'Book',
    cancel: "Don't Send",
  }
}

export async function noteSentForApproval(payment: Omit<SentPayment, 'on'>): Promise<void> {
  const { place, sent } = await readSent()
  place.write([...sent, { ...payment, on: new Date().toISOString() }])
}
