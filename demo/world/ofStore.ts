import type { StoreData } from './world.ts'

/**
 * What a store has one of, such as its books: made when it is first asked for. `fill` writes its history; by then other
 * parts of the store that need it find it.
 */
export function ofStore<Part>(
  make: (store: StoreData) => Part,
  fill?: (part: Part, store: StoreData) => void,
): (store: StoreData) => Part {
  const parts = new WeakMap<StoreData, { part: Part }>()
  return (store) => {
    const known = parts.get(store)
    if (known) return known.part
    const part = make(store)
    parts.set(store, { part })
    fill?.(part, store)
    return part
  }
}
