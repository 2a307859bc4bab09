import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { isEmpty, isRecord } from '@/core/values/shapes'

/** Something that the user and somebody else have both changed, each to another value. */
export interface Clash {
  /** The line or other row that it concerns, by its name. */
  row?: string
  /** The field's name in the record; none where it concerns the whole row. */
  field?: string
  /** Undefined for a row that was removed. */
  mine: unknown
  theirs: unknown
  /** How a row reads that counts as one value. */
  textOf?: (row: unknown) => string
}

/** The rows of a record's lists, such as the lines of an order. */
export interface Rows<Row = never> {
  /** Tells them apart. */
  key: (row: Row) => unknown
  /** What the user calls one; its key unless given. */
  name?: (row: Row) => string
  /** Where the figures of a row belong together, it counts as one value, which reads so. */
  text?: (row: Row) => string
}

/**
 * What is stored now, with what was typed on top: all in which `edited` differs from `before`. Records inside are put
 * together field by field, and lists row by row where their rows have a key. Where both have changed the same, `pick`
 * answers what counts.
 */
export function onTopOf<Value>(
  stored: Value,
  { before, edited, pick, rows }: { before: Value; edited: Value; pick: (clash: Clash) => unknown; rows?: Rows },
): Value {
  function merged([mine, theirs, old]: unknown[], place: Place): unknown {
    // An answer may come without its rows, and nobody's lines are dropped for that, also where nothing was typed.
    if (rows && hasRows(old) && hasRows(mine) && !hasRows(theirs)) return pick({ ...place, mine, theirs })
    const holdsRows = rows && isRecord(mine) && isRecord(theirs)
    if (!holdsRows && isSame(mine, old)) return theirs
    if (isSame(theirs, old) || isSame(theirs, mine)) return mine
    if (isRecord(theirs) && isRecord(mine) && (isRecord(old) || old === undefined)) {
      const parts = [mine, theirs, old ?? {}].map((record) => new Map(Object.entries(record)))
      return { ...theirs, ...Object.fromEntries(mergedParts(parts, (field) => ({ ...place, field }))) }
    }
    const lists = [mine, theirs, old].map((list) => byKey(list, rows))
    if (lists.includes(undefined)) return pick({ ...place, mine, theirs })
    const parts = mergedParts(lists as Parts[], (_, row) => ({ row: nameOf(row, rows) }), rows?.text && mergedRow)
    return parts.flatMap(([, row]) => (row === undefined ? [] : [row]))
  }

  function mergedRow([mine, theirs, old]: unknown[], place: Place): unknown {
    const textOf = (row: unknown) => (row === undefined ? 'removed' : rows!.text!(row as never))
    const [myText, theirText, oldText] = [mine, theirs, old].map(textOf)
    // What the text leaves out stays as it is on the screen.
    if (theirText === oldText || theirText === myText) return mine
    return myText === oldText ? theirs : pick({ ...place, mine, theirs, textOf })
  }

  /** Mine in the order that the user sees; what somebody else has added comes last. */
  function mergedParts(
    parts: Parts[],
    placeOf: (key: string, part: unknown) => Place,
    merge = merged,
  ): [string, unknown][] {
    const [mine, theirs] = parts as [Parts, Parts]
    return [...new Set([...mine.keys(), ...theirs.keys()])].map((key) => [
      key,
      merge(
        parts.map((part) => part.get(key)),
        placeOf(key, mine.get(key) ?? theirs.get(key)),
      ),
    ])
  }

  return merged([edited, stored, before], {}) as Value
}

type Place = Pick<Clash, 'row' | 'field'>

/** A record's fields by their names, or the rows of a list by their keys. */
type Parts = Map<string, unknown>

/** Undefined for what is no list, and for a list whose rows nothing tells apart. */
function byKey(list: unknown, rows?: Rows): Parts | undefined {
  if (!Array.isArray(list) || (!rows && list.some((row) => typeof row === 'object'))) return undefined
  const parts: Parts = new Map()
  for (const row of list) {
    const key = String(isRecord(row) ? rows!.key(row as never) : row)
    // An item can stand on two lines.
    let free = key
    for (let count = 2; parts.has(free); count += 1) free = `${key} (${count})`
    parts.set(free, row)
  }
  return parts
}

export const hasRows = (list: unknown): list is unknown[] => Array.isArray(list) && list.some(isRecord)

function nameOf(row: unknown, rows?: Rows): string {
  return isRecord(row) ? String((rows!.name ?? rows!.key)(row as never)) : String(row)
}

/** Nothing is nothing, however a service writes it, "12.50" is 12.5, and a switch that was saved as true may come back as 1. */
function isSame(one: unknown, other: unknown): boolean {
  const kinds = [typeof one, typeof other]
  if (kinds.includes('boolean')) return isSet(one) === isSet(other)
  const isFigure = kinds.includes('number') && kinds.includes('string')
  return textOf(one) === textOf(other) || (isFigure && toNumber(one, NaN) === toNumber(other, NaN))
}
const textOf = (value: unknown) =>
  isEmpty(value) ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)
