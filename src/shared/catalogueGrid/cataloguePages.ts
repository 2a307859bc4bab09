import { getCurrentScope, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { tellInPlace } from '@/core/failures/errorHandler'
import { shownLoads } from '@/core/navigation/waiting/holding'
import { isSet } from '@/core/values/flags'
import type { StockBrowseItem, StockBrowseRequest } from '@/store/catalogue/stock'
import { dispatch } from '@/store/store'

/** What every row of the grid has, however the service spelled it. */
export interface CatalogueRow {
  PLU: string
  Description: string
  Description2: string
}

export type FlowMode = 'optimized' | 'legacy'

/** The choices of a screen that can page through the catalogue or load it whole. */
export const flowModes: { value: FlowMode; title: string }[] = [
  { value: 'optimized', title: 'Optimized (Recommended)' },
  { value: 'legacy', title: 'Legacy (Can be slow)' },
]

interface PageOptions<Row> {
  /** Makes a row of an item; `earlier` is the row that a page before had brought for the same code. */
  toRow: (names: CatalogueRow, item: StockBrowseItem, earlier?: Row) => Row
  /** Brings what `toRow` reckons with, anew with each page: the screen may stay open for days. */
  prepare?: () => Promise<unknown>
  /** Milliseconds after the last keystroke until the service is asked. */
  searchDelay: number
  categories?: Pick<StockBrowseRequest, 'department' | 'subDep' | 'subDep2'>
  /** Rows that stand beside the first page, whichever page they are on, where nothing is searched. */
  alwaysListed?: () => Iterable<Row>
}

export type CataloguePages<Row extends CatalogueRow = CatalogueRow> = ReturnType<typeof useCataloguePages<Row>>

/**
 * The catalogue in pages of 200, one request at a time. Rows come and go with each search, so the screen keeps what was
 * typed in a `reactive(new Map())` by item code. Nothing is loaded before `start`; `CatalogueGrid` does the rest.
 */
export function useCataloguePages<Row extends CatalogueRow>({
  toRow,
  prepare,
  searchDelay,
  categories,
  alwaysListed,
}: PageOptions<Row>) {
  const rows = shallowRef<Row[]>([])
  const hasMore = ref(false)
  const isBusy = ref(false)
  const failure = ref('')
  /** The text that the rows answer. */
  const searched = ref('')
  /** A search came up while a page was loading, and wasn't sent. */
  const hasMissedSearch = ref(false)
  let isInUse = (_row: CatalogueRow) => false
  let cursor = ''
  let isNewSearch = false
  let loadedPages = 0
  let newest = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  if (getCurrentScope()) {
    shownLoads.add(readAgain)
    onScopeDispose(() => (stop(), shownLoads.delete(readAgain)))
  }

  /** The first page for a text, in place of whatever is loading. True once it is shown; until then the last rows stay. */
  function start(search = ''): Promise<boolean> {
    begin()
    isNewSearch = true
    searched.value = search.trim()
    return loadMore()
  }

  function searchSoon(search: string): void {
    clearTimeout(timer)
    timer = setTimeout(() => (isBusy.value ? (hasMissedSearch.value = true) : start(search)), searchDelay)
  }

  async function loadMore(): Promise<boolean> {
    if (isBusy.value) return false
    const mine = (newest += 1)
    isBusy.value = true
    try {
      const asked = dispatch('browseStockByCursor', { ...categories, cursor, search: searched.value })
      const [page] = await Promise.all([asked, prepare?.()])
      if (mine !== newest) return false
      rows.value = merged(isNewSearch ? rowsToKeep() : rows.value, page.items ?? [])
      isNewSearch = false
      hasMore.value = isSet(page.hasMore)
      cursor = page.nextCursor ?? ''
      loadedPages += 1
      failure.value = ''
      return true
    } catch (error) {
      const text = tellInPlace(error)
      if (mine === newest) failure.value = text
      return false
    } finally {
      if (mine === newest) isBusy.value = false
    }
  }

  function rowsToKeep(): Row[] {
    const inUse = rows.value.filter(isInUse)
    return searched.value || !alwaysListed ? inUse : [...alwaysListed(), ...inUse]
  }

  /** The same pages, whose rows take the place of the earlier ones. */
  async function readAgain(): Promise<void> {
    const wanted = loadedPages
    if (!wanted || isBusy.value) return
    cursor = ''
    loadedPages = 0
    while (loadedPages < wanted && (await loadMore()) && hasMore.value);
  }

  function merged(earlier: Row[], items: StockBrowseItem[]): Row[] {
    const byCode = new Map(earlier.map((row) => [row.PLU, row]))
    for (const item of items) {
      const names = catalogueRow(item)
      byCode.set(names.PLU, toRow(names, item, byCode.get(names.PLU)))
    }
    return [...byCode.values()]
  }

  /** Says which rows stay through each search, since something is being typed in them. */
  function keep(areInUse: typeof isInUse): void {
    isInUse = areInUse
  }

  /** Puts rows from elsewhere, such as a workbook, in place of the pages. */
  function show(given: Row[]): void {
    begin()
    rows.value = given
  }

  function begin(): void {
    stop()
    cursor = ''
    loadedPages = 0
    failure.value = ''
    hasMore.value = hasMissedSearch.value = false
  }

  function stop(): void {
    clearTimeout(timer)
    newest += 1
    isBusy.value = false
  }

  const state = { hasMore, isBusy, failure, searched, hasMissedSearch }
  const pages = reactive({ ...state, rows, start, searchSoon, loadMore, retry: loadMore, show, keep })
  return pages as Omit<typeof pages, 'rows'> & { readonly rows: Row[] }
}

export function catalogueRow(item: StockBrowseItem): CatalogueRow {
  return {
    PLU: String(item.PLU || item.plu || ''),
    Description: item.Description || item.description || '',
    Description2: item.Description2 || item.description2 || '',
  }
}
