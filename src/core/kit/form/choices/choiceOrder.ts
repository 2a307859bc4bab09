/**
 * Enter and Tab take what stands first: the name that was typed in full, then what begins with the text, then what has its
 * words, then what has words that begin so. "R" is the rand before it is the US dollar, and "5kg" is no part of "25kg".
 */
export function beginningFirst<Item>(items: readonly Item[], text: string, titleOf: (item: Item) => string): Item[] {
  const name = text.trim().toLocaleLowerCase()
  const typed = wordsOf(text)
  const start = typed.trimEnd()
  const words = start.split(' ').slice(1)
  const placeOf = (item: Item) => {
    const title = wordsOf(titleOf(item))
    return [
      titleOf(item).toLocaleLowerCase() === name,
      title === typed,
      title.startsWith(typed),
      title.startsWith(start),
      words.every((word) => title.includes(` ${word} `)),
      title.includes(start),
      words.every((word) => title.includes(` ${word}`)),
      true,
    ].indexOf(true)
  }
  const places = new Map(items.map((item) => [item, placeOf(item)]))
  return items.toSorted((one, other) => places.get(one)! - places.get(other)!)
}

/**
 * What Enter and Tab take before the user has seen what was found: the one whose name was typed in full, or the only one
 * that can be meant. "Banda" doesn't mean Chibanda, nor "5kg" a bag of 25kg, nor 24 the code 2486, of which it is a part.
 */
export function meantUnseen<Item>(
  found: readonly Item[],
  text: string,
  titleOf: (item: Item) => string,
  keyOf: (item: Item) => unknown,
): Item | undefined {
  const typed = wordsOf(text)
  const named = found.filter((item) => wordsOf(titleOf(item)) === typed)
  if (named.length === 1) return named[0]
  const isOnlyPart = (item: Item) => {
    const [title, key] = [wordsOf(titleOf(item)), wordsOf(String(keyOf(item)))]
    const isWhole = (word: string) => title.includes(` ${word}`) || key.includes(` ${word} `)
    return typed.split(' ').some((word) => !isWhole(word) && (title + key).includes(word))
  }
  const meant = found.filter((item) => !isOnlyPart(item))
  return meant.length === 1 ? meant[0] : undefined
}

/** With a blank around each word, whatever stands between them: "Safe (Dollar)" is " safe dollar ". "1.5" is one word. */
const wordsOf = (text: string) =>
  ` ${text
    .toLocaleLowerCase()
    .replace(/(?<!\d)[.,]|[.,](?!\d)|[^\P{P}.,]|\s/gu, ' ')
    .trim()
    .replace(/ +/g, ' ')} `
