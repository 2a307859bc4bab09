import type { Doubt } from '@/core/dialogs/doubts'
import { storeDB } from '@/core/storage/currentSession'
import { stored } from '@/core/storage/stored'
import { displayDay } from '@/core/values/dates'

/**
 * Neither a list nor a balance shows a payment until a manager has approved it, so it is soon sent a second time. The
 * device remembers what was sent from each store in the last week.
 */
interface SentPayment {
  on: string
  /** What tells it from others. */
  expense: string
}

const week = 7 * 24 * 60 * 60 * 1000

async function readSent() {
  const place = stored.unfinished('approvals', await storeDB())
  const sent = (place.read<SentPayment[]>() ?? []).filter(({ on }) => Date.now() - Date.parse(on) < week)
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

export async function noteSentForApproval(expense: string): Promise<void> {
  const { place, sent } = await readSent()
  place.write([...sent, { expense, on: new Date().toISOString() }])
}
