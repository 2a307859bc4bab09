import type { ListColumn } from '../listColumns'
import type { ListOptions } from '../listProps'
import type { List } from './list'

/** The table and the cards are two views of one list, and take the same props and slots. */
export interface ViewProps<Row> {
  list: List<Row>
  options: ListOptions<Row>
  /** Classes and listeners that make an element a row. */
  rowAttributes: (row: Row) => object
  hasDetails: boolean
}

export interface ViewSlots<Row> {
  cell: (scope: { column: ListColumn<Row>; row: Row; decimals?: number }) => unknown
  details: (scope: { row: Row }) => unknown
}
