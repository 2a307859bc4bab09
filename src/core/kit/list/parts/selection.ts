/*
 * The ticks themselves live only in the caller's `selected`; the set of keys, the rows that may be
 * ticked and the state of "Select All" are computed from it. Toggling assigns a new array.
 */
import { computed, reactive, type Ref } from 'vue'
import type { ListOptions, RowKey } from '../listProps'

/** Ticks by key, so that they outlive searching, paging and loading again. `inReach` are the rows of "Select All". */
export function useSelection<Row>(
  options: ListOptions<Row>,
  selected: Ref<RowKey[]>,
  inReach: () => readonly Row[],
  keyOf: (row: Row) => RowKey,
) {
  const keys = computed(() => new Set(selected.value))
  const has = (row: Row) => keys.value.has(keyOf(row))
  const allows = (row: Row) => Boolean(options.isSelectable) && (options.canSelect?.(row) ?? true)
  const candidates = computed(() => {
    if (!options.isSelectable) return []
    return options.canSelect ? inReach().filter(options.canSelect) : inReach()
  })
  // Without candidates this is false, where `every` alone would say true.
  const isAll = computed(() => candidates.value.length > 0 && candidates.value.every(has))

  function toggle(row: Row) {
    // A ticked row can be unticked even where it may not be ticked.
    if (has(row) || allows(row)) selected.value = toggled(selected.value, keyOf(row))
  }

  function toggleAll() {
    const reached = new Set(candidates.value.map(keyOf))
    // Ticks out of reach stay: with 1 and 9 ticked and 1 and 2 in reach, one press gives 9, 1, 2
    // and the next leaves 9.
    const others = selected.value.filter((key) => !reached.has(key))
    if (isAll.value) selected.value = others
    else selected.value = [...others, ...reached]
  }

  return reactive({
    count: computed(() => selected.value.length),
    hasCandidates: computed(() => candidates.value.length > 0),
    isAll,
    has,
    allows,
    toggle,
    toggleAll,
  })
}

export const toggled = (keys: RowKey[], key: RowKey) =>
  keys.includes(key) ? keys.filter((other) => other !== key) : [...keys, key]
