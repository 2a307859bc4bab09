import { computed, shallowRef, watch, type Ref } from 'vue'
import { cellText, cellValue, isDate, isFigure, type ListColumn } from '../listColumns'
import type { ListOptions, RowKey, Sorting } from '../listProps'
import { missingDecimals } from './columnLayout'
import { whenIdle } from '@/core/app/idle'
import { displayDay, readDate } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'

interface Source<Row> {
  rows: Readonly<Ref<readonly Row[]>>
  columns: Readonly<Ref<ListColumn<Row>[]>>
  search: Ref<string>
  sorted: Ref<Sorting | null>
  keyOf: (row: Row) => RowKey
}

/** A day and its month are one word: the 12 of "12 dec" alone stands in every date of December. */
const searchedWords = /\b\d\d? (?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)\b|\S+/g

/** The rows that fit the search, in the chosen order. */
export function useFoundRows<Row>(options: ListOptions<Row>, { rows, columns, search, sorted, keyOf }: Source<Row>) {
  const searchesItself = () => options.isSearchable && options.searching !== 'server'
  // An array written in a template is a new one at each drawing of the screen, which must not rebuild the texts.
  const searchKeys = computed<ListOptions<Row>['searchKeys']>((last) =>
    last && String(last) === String(options.searchKeys) ? last : options.searchKeys,
  )
  /** Built once per load, so that a keystroke only compares texts. */
  const searchTexts = computed(() => {
    const readers = searchReaders(columns.value, searchKeys.value)
    const textOf = (row: Row) => readers.map((read) => read(row) ?? '').join('\n')
    return new Map(rows.value.map((row) => [row, textOf(row).toLowerCase()]))
  })
  const ordered = computed(() => {
    const by = sorted.value
    const column = by && options.sorting === 'local' && columns.value.find(({ key }) => key === by.key)
    return column ? sortRows(rows.value, column, by.descending) : rows.value
  })
  const matching = computed(() => {
    const words = searchesItself() ? search.value.toLowerCase().match(searchedWords) : null
    if (!words) return ordered.value
    const texts = searchTexts.value
    return ordered.value.filter((row) => {
      const text = texts.get(row)!
      return words.every((word) => text.includes(word))
    })
  })

  /** While somebody types in a cell, no row moves or vanishes because of what they type. Others may come and go. */
  const held = shallowRef<readonly Row[] | null>(null)
  const found = computed(() => held.value ?? matching.value)

  function hold() {
    if (search.value || (sorted.value && options.sorting === 'local')) held.value ??= found.value
  }

  function release() {
    held.value = null
  }

  watch([search, sorted], release)
  watch(rows, (now, before) => {
    if (!held.value || (now.length === before.length && now.every((row, place) => row === before[place]))) return
    const byKey = new Map(now.map((row) => [keyOf(row), row]))
    const known = new Set(before.map(keyOf))
    const renewed = held.value.flatMap((row) => byKey.get(keyOf(row)) ?? [])
    const newcomers = matching.value.filter((row) => !known.has(keyOf(row)))
    held.value = putBeside(renewed, newcomers, matching.value, keyOf)
  })
  watch(rows, () => whenIdle(() => searchesItself() && searchTexts.value), { immediate: true })
  return { found, hold, release }
}

/** Adds rows to a list, each behind the one that it follows in `order`. */
export function putBeside<Row>(
  list: readonly Row[],
  added: readonly Row[],
  order: readonly Row[],
  keyOf: (row: Row) => RowKey,
): readonly Row[] {
  if (added.length === 0) return list
  const listed = new Set(list.map(keyOf))
  const byKey = new Map(added.map((row) => [keyOf(row), row]))
  const followers = new Map<RowKey | undefined, Row[]>()
  let last: RowKey | undefined
  for (const key of order.map(keyOf)) {
    const row = byKey.get(key)
    if (listed.has(key)) last = key
    else if (row) followers.set(last, [...(followers.get(last) ?? []), row])
  }
  return [...(followers.get(undefined) ?? []), ...list.flatMap((row) => [row, ...(followers.get(keyOf(row)) ?? [])])]
}

function searchReaders<Row>(columns: ListColumn<Row>[], keys: ListOptions<Row>['searchKeys']) {
  const shown = (column: ListColumn<Row>) => (row: Row) => searchedText(column, row)
  if (!keys) return columns.map(shown)
  return keys.flatMap((key): ((row: Row) => unknown)[] => {
    if (typeof key === 'function') return [key]
    if (typeof key === 'object') return [shown(key)]
    const asItCame = (row: Row) => (row as Record<string, unknown>)[key]
    return [asItCame, ...columns.filter((column) => column.key === key).map(shown)]
  })
}

/**
 * People type an amount as the screen has it, as paper does ("K9,131.40"), or without its commas; and a day as "04 Dec", also
 * where the screen says "Today". The year stays out, or every row would fit the number 26.
 */
function searchedText<Row>(column: ListColumn<Row>, row: Row): string {
  const text = cellText(column, row)
  const value = cellValue(column, row)
  if (isFigure(column)) {
    const figure = text.replace(' ', '')
    const onPaper = /\d$/.test(figure) ? figure + missingDecimals(figure, 2) : figure
    return [value, onPaper, onPaper.replaceAll(',', '')].join('\n')
  }
  const day = isDate(column)
    ? displayDay(String(value ?? ''))
        .replace(/^\d /, '0$&')
        .slice(0, 6)
    : ''
  return [text, day, column.note?.(row)].join('\n')
}

const collator = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })

/** Figures by size, dates by time, texts as a person orders them. */
function sortRows<Row>(rows: readonly Row[], column: ListColumn<Row>, descending: boolean): Row[] {
  const sign = descending ? -1 : 1
  const by = <Value>(read: (row: Row) => Value, compare: (a: Value, b: Value) => number) =>
    rows
      .map((row) => ({ row, value: read(row) }))
      .sort((a, b) => sign * compare(a.value, b.value))
      .map(({ row }) => row)
  const bySize = (read: (row: Row) => number) => by(read, (a, b) => a - b)

  if (isFigure(column)) return bySize(column.worth ?? ((row) => toNumber(cellValue(column, row))))
  if (isDate(column)) return bySize((row) => readDate(String(cellValue(column, row) ?? ''))?.getTime() ?? 0)
  return by((row) => cellText(column, row), collator.compare)
}
