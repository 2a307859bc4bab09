/**
 * Puts the name that was typed in full first, then what begins with the text, then what has a word that does: "R" is the rand
 * before it is the US dollar.
 */
export function beginningFirst<Item>(items: readonly Item[], text: string, titleOf: (item: Item) => string): Item[] {
  const start = text.trim().toLocaleLowerCase()
  const placeOf = (item: Item) => {
    const title = titleOf(item).toLocaleLowerCase()
    return [title === start, title.startsWith(start), title.includes(` ${start}`), true].indexOf(true)
  }
  return items.toSorted((one, other) => placeOf(one) - placeOf(other))
}
