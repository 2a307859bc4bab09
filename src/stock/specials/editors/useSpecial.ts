import { mdiDeleteOutline } from '@mdi/js'
import { confirmed } from '@/core/dialogs/questions'
import type { RowAction } from '@/core/kit/list/rowActions'
import { useJointFailure, useLoad } from '@/core/kit/load'
import { showInfo } from '@/core/messages/messages'
import { addressValue } from '@/core/navigation/address'
import type { SpecialLine, SpecialRecord } from '@/store/stockWork/specials'
import { dispatch } from '@/store/store'

export type Special = Pick<ReturnType<typeof useSpecial>, 'header'> & { lines: { run: () => Promise<boolean> } }

/** The special that the address names, with its lines. */
export function useSpecial<Line extends SpecialLine>() {
  const id = addressValue('id')
  const header = useLoad<SpecialRecord | null>(() => dispatch('getSpecialByID', id), null, { isEdited: true })
  const lines = useLoad(async () => (await dispatch('getItemsBySpecial', id)) as Line[], [])
  const haveBothFailed = useJointFailure(header, lines)
  const actions: RowAction<Line>[] = [{ label: 'Remove', icon: mdiDeleteOutline, danger: true, run: remove }]

  /** The code alone decides: an item that stands in both groups of a combo leaves both. */
  async function remove(line: Line) {
    const isRemoved = await confirmed({
      title: 'Are you sure?',
      text: "You won't be able to revert this!",
      icon: 'warning',
      confirm: 'Yes, Delete it!',
      cancel: 'Cancel',
      danger: true,
      work: () => dispatch('removeItemsFromSpecial', { specialID: header.value?.id ?? id, PLU: codeOf(line) }),
    })
    if (!isRemoved) return
    await lines.run()
    showInfo('Item removed Successfully')
  }

  return { header, lines, haveBothFailed, actions }
}

const codeOf = (line: SpecialLine) => ('Plu' in line ? line.Plu : line.plu)
