import { isEmpty, isRecord } from '@/core/values/shapes'

/** Something that the user and somebody else have both changed, each to another value. */
export interface Clash {
  /** The field's name, after those of the records and rows that it stands in. */
  place: string[]
  /** Undefined for a row that was removed. */
  mine: unknown
  theirs: unknown
}

/** What tells the rows of a list apart, such as an item's code. */
export type RowKey = (row: Record<string, unknown>) => unknown

/**
 * What is stored now, with what was typed on top: all in which `edited` differs from `before`. Records inside are put
 * together field by field, and lists row by row where their rows have a key. Where both have changed the same, `pick`
 * answers what counts.
 */
export function onTopOf<Value>(
  stored: Value,
  { before, edited, pick, rowKey }: { before: Value; edited: Value; pick: (clash: Clash) => unknown; rowKey?: RowKey },
): Value {
  function merged(theirs: unknown, old: unknown, mine: unknown, place: string[]): unknown {
    if (isSame(mine, old)) return theirs
    if (isSame(theirs, old) || isSame(theirs, mine)) return mine
    if (isRecord(theirs) && isRecord(mine) && (isRecord(old) || old === undefined))
      return { ...theirs, ...Object.fromEntries(mergedParts([mine, theirs, old ?? {}].map(partsOf), place)) }
    const lists = [mine, theirs, old].map((list) => rowsOf(list, rowKey))
    if (lists.includes(undefined)) return pick({ place, mine, theirs })
    return mergedParts(lists as Parts[], place).flatMap(([, row]) => (row === undefined ? [] : [row]))
  }

  /** Mine in the order that the user sees; what somebody else has added comes last. */
  function mergedParts([mine, theirs, old]: Parts[], place: string[]) {
    const keys = new Set([...mine!.keys(), ...theirs!.keys()])
    return [...keys].map(
      (key) => [key, merged(theirs!.get(key), old!.get(key), mine!.get(key), [...place, key])] as const,
    )
  }

  return merged(stored, before, edited, []) as Value
}

/** A record's fields by their names, or the rows of a list by their keys. */
type Parts = Map<string, unknown>

const partsOf = (record: object): Parts => new Map(Object.entries(record))

/** Undefined for what is no list, and for a list whose rows nothing tells apart. */
function rowsOf(list: unknown, rowKey?: RowKey): Parts | undefined {
  if (!Array.isArray(list) || (!rowKey && list.some((row) => typeof row === 'object'))) return undefined
  const rows: Parts = new Map()
  for (const row of list) {
    const key = String(isRecord(row) ? rowKey!(row) : row)
    // An item can stand on two lines.
    let free = key
    for (let count = 2; rows.has(free); count += 1) free = `${key} (${count})`
    rows.set(free, row)
  }
  return rows
}

/** Nothing is nothing, however a service writes it, and "12" is 12. */
const isSame = (one: unknown, other: unknown) => textOf(one) === textOf(other)
const textOf = (value: unknown) =>
  isEmpty(value) ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)
