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

const blockSize = 25

/** A list without pages is drawn in blocks, each when it comes near. A page is one block. */
export function blocksOf<Row>(rows: readonly Row[], isPaged?: boolean): (readonly Row[])[] {
  if (isPaged) return [rows]
  return Array.from({ length: Math.ceil(rows.length / blockSize) }, (_, index) =>
    rows.slice(index * blockSize, (index + 1) * blockSize),
  )
}
