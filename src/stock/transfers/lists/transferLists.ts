import { mdiDeleteOutline, mdiPencilOutline } from '@mdi/js'
import { confirmedDeletion, goneForGood } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { RowAction } from '@/core/kit/list/rowActions'
import type { Load } from '@/core/kit/load'
import { showInfo } from '@/core/messages/messages'
import { stillListed } from '@/core/requests/stillOpen'
import { dispatch } from '@/store/store'

/** What the sender's three lists have in common: every row at once, exported as it came. */
export const listOptions = { isSearchable: false, isPaged: false, exportColumns: 'fields', exportOf: 'all' } as const

/**
 * For a transfer that waits at its sender: going on with it, as `goOn` names and does it, and deleting it. Another person may
 * have sent or deleted it since it was listed.
 */
export function waitingActions<Row>(
  transfers: Load<Row[]>,
  numberOf: (row: Row) => string | number,
  goOn: { label: string; open: (row: Row) => Promise<void> },
): RowAction<Row>[] {
  const nameOf = (row: Row) => `Transfer ${numberOf(row)}`
  const stillWaiting = (row: Row) =>
    stillListed(transfers.readAgain(), (other) => numberOf(other) === numberOf(row), nameOf(row))

  async function remove(row: Row) {
    await stillWaiting(row)
    await dispatch('deleteTransfer', numberOf(row))
  }
  async function askAndRemove(row: Row) {
    const work = () => withFailurePrefix('Error ', remove(row))
    if (!(await confirmedDeletion(goneForGood(nameOf(row)), work))) return
    showInfo('Transfer Deleted successfully')
    await transfers.run()
  }
  return [
    { label: goOn.label, icon: mdiPencilOutline, run: async (row) => goOn.open(await stillWaiting(row)) },
    { label: 'Delete Transfer', icon: mdiDeleteOutline, danger: true, run: askAndRemove },
  ]
}
