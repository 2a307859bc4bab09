import { confirmed } from '@/core/dialogs/questions'
import { showInfo } from '@/core/messages/messages'
import { keptWork } from '@/core/storage/keptWork'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'

/** The lines of a transfer that are neither sent nor saved, should their page be dropped. */
export interface KeptLines {
  lines: NewTransferLine[]
  /** As the service held them when they were read. */
  storedLines: NewTransferLine[]
  /** They went out, and this page heard no answer. */
  mayBeSent: boolean
}

const workOn = (transfer: string) => keptWork<KeptLines>('transfer', transfer)
let work: ReturnType<typeof workOn> | undefined

/** Without anything to keep, what was kept of the last transfer goes. */
export function keepLines(transfer: string, kept: KeptLines | null): void {
  work?.giveUp()
  work = kept ? workOn(transfer) : undefined
  if (kept) work?.keep(kept)
}

/**
 * What a page that is gone has left of the transfer, if the user goes on with it. One that was sent is opened only to be
 * changed, so its changes come back unasked.
 */
export async function takeKeptLines(transfer: string, isSent: boolean): Promise<KeptLines | null> {
  const kept = await workOn(transfer).leftBehind()
  if (!kept) return null
  if (isSent) {
    showInfo('What was changed before the page was cut off is back. "Update Transfer" saves it.')
    return kept
  }
  const goesOn = await confirmed({
    title: 'Go on with this transfer?',
    text: `Its page was cut off. Items listed: ${kept.lines.length}. ${
      kept.mayBeSent
        ? 'They may have been sent or saved already, since no answer came. Please check first.'
        : 'They are neither sent nor saved.'
    }`,
    icon: 'question',
    confirm: 'Go On',
    cancel: 'Start Anew',
  })
  if (!goesOn) workOn(transfer).giveUp()
  return goesOn ? kept : null
}
