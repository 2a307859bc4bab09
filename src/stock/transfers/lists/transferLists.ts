import { mdiDeleteOutline } from '@mdi/js'
import { confirmedDeletion } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { RowAction } from '@/core/kit/list/rowActions'
import { showInfo } from '@/core/messages/messages'
import { dispatch } from '@/store/store'

/** What the sender's three lists have in common: every row at once, exported as it came. */
export const listOptions = { isSearchable: false, isPaged: false, exportColumns: 'fields', exportOf: 'all' } as const

export function deleteAction<Row>(
  numberOf: (row: Row) => string | number,
  reload: () => Promise<unknown>,
): RowAction<Row> {
  async function run(row: Row) {
    if (!(await confirmedDeletion(() => withFailurePrefix('Error ', dispatch('deleteTransfer', numberOf(row)))))) return
    showInfo('Transfer Deleted successfully')
    await reload()
  }
  return { label: 'Delete Transfer', icon: mdiDeleteOutline, danger: true, run }
}
