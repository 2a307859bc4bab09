/** How one of many single requests ended. */
export interface Outcome<Item, Result = unknown> {
  item: Item
  success: boolean
  result?: Result
  /** What the request failed with. */
  failure?: unknown
}

/** Sends one request after the other. A failed one doesn't stop those behind it; each has an outcome, in the given order. */
export async function oneByOne<Item, Result>(
  items: Item[],
  send: (item: Item) => Promise<Result>,
): Promise<Outcome<Item, Result>[]> {
  const outcomes: Outcome<Item, Result>[] = []
  for (const item of items) {
    try {
      outcomes.push({ item, success: true, result: await send(item) })
    } catch (failure) {
      outcomes.push({ item, success: false, failure })
    }
  }
  return outcomes
}
