/** Puts what begins with the typed text first: "R" is the rand before it is the US dollar. */
export function beginningFirst<Item>(items: readonly Item[], text: string, titleOf: (item: Item) => string): Item[] {
  const start = text.trim().toLocaleLowerCase()
  const isOther = (item: Item) => Number(!titleOf(item).toLocaleLowerCase().startsWith(start))
  return items.toSorted((one, other) => isOther(one) - isOther(other))
}
