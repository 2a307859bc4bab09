import { mdiDeleteOutline } from '@mdi/js'
import { confirmedDeletion, goneForGood } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { RowAction } from '@/core/kit/list/rowActions'
import type { Load } from '@/core/kit/load'
import { showInfo } from '@/core/messages/messages'
import { stillListed } from '@/core/requests/stillOpen'
import { dispatch } from '@/store/store'

/** What the sender's three lists have in common: every row at once, exported as it came. */
export const listOptions = { isSearchable: false, isPaged: false, exportColumns: 'fields', exportOf: 'all' } as const

export function deleteAction<Row>(numberOf: (row: Row) => string | number, transfers: Load<Row[]>): RowAction<Row> {
  async function remove(number: string | number) {
    await stillListed(transfers.readAgain(), (row) => numberOf(row) === number, `Transfer ${number}`)
    await dispatch('deleteTransfer', number)
  }
  async function run(row: Row) {
    const number = numberOf(row)
    const work = () => withFailurePrefix('Error ', remove(number))
    if (!(await confirmedDeletion(goneForGood(`Transfer ${number}`), work))) return
    showInfo('Transfer Deleted successfully')
    await transfers.run()
  }
  return { label: 'Delete Transfer', icon: mdiDeleteOutline, danger: true, run }
}
