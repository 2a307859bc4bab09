/**
 * Enter and Tab take what stands first: the name that was typed in full, then what begins with the text, then what has its words,
 * then what has words that begin so. "R" is the rand before it is the US dollar, and "5kg" is no part of "25kg".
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

/** With a blank around each word, whatever stands between them: "Safe (Dollar)" is " safe dollar ". "1.5" is one word. */
const wordsOf = (text: string) =>
  ` ${text
    .toLocaleLowerCase()
    .replace(/(?<!\d)[.,]|[.,](?!\d)|[^\P{P}.,]|\s/gu, ' ')
    .trim()
    .replace(/ +/g, ' ')} `
