/**
 * A button at the end of each row of a record list.
 *
 *     const actions: RowAction<Supplier>[] = [
 *       { label: 'Edit', run: edit },
 *       { label: 'Delete', icon: mdiDeleteOutline, danger: true, when: ({ Balance }) => !Balance, run: remove },
 *     ]
 */
export interface RowAction<Row> {
  /** The button's words; with an icon, its tooltip. Screen readers hear the row's name after it. */
  label: string
  /** Path of an icon from `@mdi/js`, shown in place of the words. */
  icon?: string
  /** Tooltip of a button in words. */
  hint?: string
  /** What a button in words reads while it runs. */
  busyText?: string
  /** Runs as an action: the row's buttons wait until it ends, and a failure is told once. */
  run: (row: Row) => unknown
  /** False where the user goes on meanwhile, as with the retry of one row among many. See `useAction`. */
  holds?: boolean
  /** Only rows for which this holds have the button. */
  when?: (row: Row) => boolean
  disabled?: (row: Row) => boolean
  danger?: boolean
}
