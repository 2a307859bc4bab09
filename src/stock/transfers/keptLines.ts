import { ask } from '@/core/dialogs/questions'
import { showInfo } from '@/core/messages/messages'
import { keptWork } from '@/core/storage/keptWork'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'

/** The lines of a transfer that are neither sent nor saved, should their page be dropped. */
export interface KeptLines {
  lines: NewTransferLine[]
  /** As the service held them when they were read. */
  storedLines: NewTransferLine[]
  /** The lines went out, and this page heard no answer. */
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
 * What a page that is gone has left of the transfer, if the user goes on with it; undefined where they went elsewhere
 * without an answer. One that was sent is opened only to be changed, so its changes come back unasked.
 */
export async function takeKeptLines(transfer: string, isSent: boolean): Promise<KeptLines | null | undefined> {
  const kept = await workOn(transfer).leftBehind()
  if (!kept) return null
  if (isSent) {
    showInfo('What was changed before the page was cut off is back. "Update Transfer" saves it.')
    return kept
  }
  const { by } = await ask({
    title: 'Go on with this transfer?',
    text: `Its page was cut off. Items listed: ${kept.lines.length}. ${
      kept.mayBeSent
        ? 'They may have been sent or saved already, since no answer came. Please check first.'
        : 'They are neither sent nor saved.'
    }`,
    icon: 'question',
    confirm: 'Go On',
    deny: 'Start Anew',
    cancel: false,
    closable: false,
  })
  if (by === 'confirm') return kept
  if (by === 'deny') {
    workOn(transfer).giveUp()
    return null
  }
  workOn(transfer).leave()
}
