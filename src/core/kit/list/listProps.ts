import type { ExportColumn } from './exports'
import type { FieldOf, ListColumn } from './listColumns'
import type { PagerWords } from './paging'
import type { RowAction } from './rowActions'
import type { Tone } from './tones'

export type RowKey = string | number
export type Sorting = { key: string; descending: boolean }

/** What a list shows of `useLoad`: the busy mark, the failure and "Retry". */
interface LoadState {
  isBusy: boolean
  failure: string
  isOutdated?: boolean
  retry: () => unknown
}

/** The rows are what `load` brought, unless `rows` gives them (filtered, mapped, or taken out of a larger reply). */
export type ListSource<Row> =
  | { load: LoadState & { value: readonly NoInfer<Row>[] | null | undefined }; rows?: undefined }
  | { load?: LoadState; rows: readonly NoInfer<Row>[] }

/** Everything that can be said to a `RecordList`. */
export interface ListOptions<Row> {
  columns: ListColumn<Row>[]
  /** Field or function that tells rows apart. Without one their place does, which won't do for ticks or fields. */
  rowKey?: NoInfer<FieldOf<Row> | ((row: Row) => RowKey)>
  /** Heading above the list. */
  title?: string
  actions?: RowAction<NoInfer<Row>>[]
  /** Heading over the actions, where they all concern one thing. */
  actionsLabel?: string
  /** Tints a whole row, such as a changed or an overdue one. */
  rowTone?: (row: NoInfer<Row>) => Tone | undefined
  /** What emits `open`: one press, or two on a wide window. */
  opensOn?: 'press' | 'double'
  /** Rows that have something for the `details` slot; all of them unless stated. */
  canUnfold?: (row: NoInfer<Row>) => boolean
  emptyText?: string
  loadingText?: string

  isSearchable?: boolean
  /** "server": the screen asks the service with `v-model:search`, and the list shows all rows that come. */
  searching?: 'local' | 'server'
  /** What the search looks at: fields, be they columns or not, functions, and columns as they show. Those unless stated. */
  searchKeys?: NoInfer<FieldOf<Row> | ((row: Row) => unknown) | ListColumn<Row>>[]
  searchLabel?: string
  searchPlaceholder?: string
  /** Said when there are rows but the search finds none. */
  noMatchText?: string

  /** "server": the list asks with `sort` and shows the rows in the order they come. */
  sorting?: 'local' | 'server' | 'none'
  /** Every press of a heading flips the direction, also on another column. */
  flipsAlways?: boolean

  /** Gives each row a tick box; `v-model:selected` holds their keys, through searching and paging. */
  isSelectable?: boolean
  /** Rows that can be ticked; all of them unless stated. */
  canSelect?: (row: NoInfer<Row>) => boolean
  /** "Select All" ticks and unticks the rows found, or those of the page; never one that the search hides. */
  selectAll?: 'found' | 'page'
  /** Says what ticking is for, where the list doesn't make it plain. */
  tickTooltips?: { all: string; row: string }

  /** Without pages all rows stand in one list, each part of it drawn as it comes near. */
  isPaged?: boolean
  pageSizes?: readonly number[]
  /** Buttons for the pages around the current one, in place of its number. */
  hasPageButtons?: boolean
  pagerWords?: Partial<PagerWords>
  /** How many rows the service has, where it sends one page of them: `page` and `perPage` say which one to ask for. */
  total?: number
  /** How many rows the service was asked for at most. A list that is full says that others may be missing. */
  limit?: number | null

  /** Name of exported files; without one there is no export. */
  exportName?: string
  /** Whether the file holds the rows found, in their order on screen, or all rows as they came. */
  exportOf?: 'found' | 'all'
  /** The file's columns where they aren't the list's; "fields" is every field of the first row. */
  exportColumns?: ExportColumn<NoInfer<Row>>[] | 'fields'
  exportType?: 'csv' | 'xlsx'
}
