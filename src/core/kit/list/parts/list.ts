import { computed, proxyRefs, ref, watch, type Ref } from 'vue'
import { cellText, columnTotals, type ListColumn } from '../listColumns'
import type { ListOptions, RowKey, Sorting } from '../listProps'
import { useDrawnRows, type DrawnSource } from './drawnRows'
import { putBeside, useFoundRows } from './foundRows'
import { toggled, useSelection } from './selection'

interface Models {
  search: Ref<string>
  sorted: Ref<Sorting | null>
  selected: Ref<RowKey[]>
  unfolded: Ref<RowKey[]>
  page: Ref<number>
  perPage: Ref<number | undefined>
}

export type List<Row> = ReturnType<typeof useList<Row>>

/** What a record list shows at the moment, for its table, its cards and its pager alike. */
export function useList<Row>(
  options: ListOptions<Row>,
  source: () => readonly Row[],
  models: Models,
  view: Pick<DrawnSource<Row>, 'frame' | 'usualHeight'>,
) {
  const { search, sorted, selected, unfolded, page, perPage } = models
  const rows = computed(source)
  const columns = computed(() => options.columns.filter(({ when }) => when?.() ?? true))
  const nameColumn = computed(() => columns.value.find(({ isName }) => isName) ?? columns.value[0]!)
  const sortableColumns = computed(() =>
    options.sorting === 'none' ? [] : columns.value.filter(({ sortable, label }) => label && sortable !== false),
  )
  const places = computed(() => new Map(rows.value.map((row, place) => [row, place])))
  const { found, hold, release } = useFoundRows(options, { rows, columns, search, sorted, keyOf })

  /** As it was when the rows were asked for: what is typed there afterwards counts from the next search on. */
  const askedLimit = ref(options.limit)
  watch(rows, () => (askedLimit.value = options.limit))
  /** Nobody should take the first fifty customers for all of them. */
  const isFull = computed(() => rows.value.length === askedLimit.value)

  const isPagedByService = computed(() => options.total !== undefined)
  const pageSize = computed(() => perPage.value ?? options.pageSizes?.[0] ?? 10)
  const count = computed(() => options.total ?? found.value.length)
  const pageCount = computed(() => (options.isPaged ? Math.max(1, Math.ceil(count.value / pageSize.value)) : 1))
  const onPage = computed(() =>
    options.isPaged && !isPagedByService.value
      ? found.value.slice((page.value - 1) * pageSize.value, page.value * pageSize.value)
      : found.value,
  )
  /**
   * Rows in which a field has the keyboard, or an entry that it refuses: that exists only there. A row without a key is
   * known by its place, which another one takes when it goes.
   */
  const inUse = new Set<RowKey>()
  const isInUse = (row: Row) => options.rowKey !== undefined && inUse.has(keyOf(row))
  /** Rows in which somebody types stay in view, whatever is searched, loaded or turned to. */
  const shown = computed((before: readonly Row[] = []) => {
    if (inUse.size === 0) return onPage.value
    const listed = new Set(onPage.value.map(keyOf))
    const kept = rows.value.filter((row) => isInUse(row) && !listed.has(keyOf(row)))
    return putBeside(onPage.value, kept, before, keyOf)
  })
  watch([search, perPage], () => (page.value = 1))
  watch([found, pageCount], ([now, last], [before]) => {
    page.value = standsElsewhere(now, before) ? 1 : Math.min(page.value, last)
  })

  /**
   * Whoever has leafed stays among the rows that they saw, as after a correction; another list begins at its top. The row
   * before the page counts too, since the page may have lost its only one.
   */
  function standsElsewhere(now: readonly Row[], before: readonly Row[]): boolean {
    if (now === before || page.value === 1 || isPagedByService.value) return false
    const first = (page.value - 1) * pageSize.value - 1
    const seen = (list: readonly Row[]) => list.slice(first, first + 1 + pageSize.value).map(identityOf)
    const after = new Set(seen(now))
    return first < before.length && !seen(before).some((row) => after.has(row))
  }

  /** Of a row that may be listed no more. */
  function identityOf(row: Row): RowKey {
    return options.rowKey ? keyOf(row) : columns.value.map((column) => cellText(column, row)).join('\n')
  }

  /** None where the service sends one page at a time: the sum of a page would pass for the sum of all. */
  const totals = computed(() => {
    const summed = isPagedByService.value || !found.value.length ? [] : columns.value.filter(({ total }) => total)
    return new Map(summed.map((column) => [column, columnTotals(column, found.value)]))
  })

  const inReach = () => (options.selectAll === 'page' ? shown : found).value
  const selection = useSelection(options, selected, inReach, keyOf)

  function keyOf(row: Row): RowKey {
    const { rowKey } = options
    if (!rowKey) return places.value.get(row)!
    return typeof rowKey === 'function' ? rowKey(row) : (row as Record<string, RowKey>)[rowKey]!
  }

  /** The order that a press of this column's heading asks for. */
  function nextSorting({ key }: ListColumn<Row>): Sorting {
    const last = sorted.value
    return { key, descending: last && (options.flipsAlways || last.key === key) ? !last.descending : false }
  }

  const state = {
    rows,
    isFull,
    found,
    shown,
    columns,
    nameColumn,
    sortableColumns,
    sorted,
    totals,
    count,
    pageSize,
    pageCount,
  }
  return proxyRefs({
    ...state,
    drawn: useDrawnRows({ shown, search, sorted, keyOf, isInUse, ...view }),
    inUse,
    selection,
    keyOf,
    nextSorting,
    hold,
    release,
    nameOf: (row: Row) => cellText(nameColumn.value, row),
    canUnfold: (row: Row) => options.canUnfold?.(row) ?? true,
    isUnfolded: (row: Row) => unfolded.value.includes(keyOf(row)),
    toggleFold(row: Row) {
      unfolded.value = toggled(unfolded.value, keyOf(row))
    },
  })
}
