import type { Doubt } from '@/core/dialogs/doubts'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { stored } from '@/core/storage/stored'
import { displayDay } from '@/core/values/dates'

/**
 * Neither a list nor a balance shows a payment until a manager has approved it, so it is soon sent a second time. The
 * device remembers what was sent from each store in the last month.
 */
interface Sent {
  on: string
  /** What tells an expense from others. */
  expense?: string
  payment?: SentPayment
}

/** A payment to a supplier, as their list of payments has it once it is approved. */
export interface SentPayment {
  supplier: string
  Reason: string
  InvoiceNumber: string
  Inclusive: number
  Date: string
  User: string
}

const month = 30 * 24 * 60 * 60 * 1000

async function readSent() {
  const place = stored.unfinished('approvals', await storeDB())
  const sent = (place.read<Sent[]>() ?? []).filter(({ on }) => Date.now() - Date.parse(on) < month)
  return { place, sent }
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

export async function readSentPayments(supplier: string): Promise<SentPayment[]> {
  const { sent } = await readSent()
  return sent.flatMap(({ payment }) => (payment?.supplier === supplier ? payment : []))
}

export async function noteSentPayment(payment: Omit<SentPayment, 'User'>): Promise<void> {
  await noteSentForApproval({ payment: { ...payment, User: await actingUser() } })
}

export async function noteSentForApproval(what: Omit<Sent, 'on'>): Promise<void> {
  const { place, sent } = await readSent()
  place.write([...sent, { ...what, on: new Date().toISOString() }])
}
