import { confirmed } from '@/core/dialogs/questions'
import { isOpen, thisPage } from '@/core/storage/openPages'
import { stored } from '@/core/storage/stored'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'

/**
 * A phone drops the page of whatever lies in the background. So the device holds the lines of a transfer too, until they
 * are sent, saved or given up.
 */
export interface KeptLines {
  lines: NewTransferLine[]
  /** As the service held them when they were read. */
  storedLines: NewTransferLine[]
  /** They went out, and this page heard no answer. */
  mayBeSent: boolean
}

const placeOf = (transfer: string) => stored.unfinished('transfer', transfer)
let place: ReturnType<typeof placeOf> | undefined

/** Without anything to keep, what was kept of the last transfer goes. */
export function keepLines(transfer: string, kept: KeptLines | null): void {
  place?.remove()
  place = kept ? placeOf(transfer) : undefined
  place?.write({ ...kept, page: thisPage })
}

/** What a page that is gone has left of the transfer, if the user goes on with it. */
export async function takeKeptLines(transfer: string): Promise<KeptLines | null> {
  const kept = placeOf(transfer).read<KeptLines & { page: string }>()
  if (!kept || (await isOpen(kept.page))) return null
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
  if (!goesOn) placeOf(transfer).remove()
  return goesOn ? kept : null
}
