/** A field, or what makes a text of the item. */
type TextOf<Item> = string | ((item: Item) => string)

export interface ItemProps<Item> {
  items: readonly Item[]
  /** What names an item that isn't just a text; its `title` unless given. */
  itemTitle?: TextOf<Item>
  /** What is shown below each title. */
  itemSubtitle?: TextOf<Item>
  /** What is bound of it; its `value` unless given. */
  itemValue?: string
  /** Binds the whole item. */
  returnObject?: boolean
}

/** How a choice reads the items that its screen hands it, be they texts or records. */
export function choiceItems<Item, Value>(props: ItemProps<Item>) {
  const keyOf = (item: Item | null) => partOf(item, props.itemValue ?? 'value')
  const titleOf = (item: Item | null) => textOf(item, props.itemTitle ?? 'title')
  const subtitleOf = (item: Item) => props.itemSubtitle && textOf(item, props.itemSubtitle)

  return {
    /** The item itself tells whether one is chosen, since "All" may stand for null. A value that isn't in the list stays. */
    itemOf(value: unknown): Item | null {
      const item = props.returnObject ? undefined : props.items.find((item) => keyOf(item) === value)
      return item ?? (value === '' ? null : (value as Item | null))
    },
    valueOf: (item: Item) => (props.returnObject ? item : keyOf(item)) as Value,
    titleOf,
    subtitleOf,
    /** What it binds and shows: two that have all of it in common are one choice. */
    identityOf: (item: Item) => [keyOf(item), titleOf(item), subtitleOf(item)].join('\n'),
    /** A record that was read again is another object. */
    isSame: (one: Item | null, other: Item | null) =>
      one === other || (keyOf(one) !== undefined && keyOf(one) === keyOf(other)),
  }
}

function textOf<Item>(item: Item | null, text: TextOf<Item>): string {
  return String((typeof text === 'string' ? partOf(item, text) : item && text(item)) ?? '')
}

function partOf<Item>(item: Item | null, name: string): unknown {
  return item !== null && typeof item === 'object' ? (item as Record<string, unknown>)[name] : item
}
