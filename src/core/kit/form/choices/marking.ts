import { computed, ref, shallowRef } from 'vue'

/**
 * Which item of a list is marked: the one that the arrows or a letter have led to, else the one that the text has found. It is
 * known by itself and not by its place, so that it stays marked when others come before it.
 */
export function useMark<Item>(list: {
  items: () => readonly Item[]
  isSame: (one: Item, other: Item) => boolean
  titleOf: (item: Item) => string
  /** Where the arrows begin; -1 for none. */
  chosenPlace: () => number
  hasFound: () => boolean
}) {
  const pointedAt = shallowRef<Item>()
  const isWithheld = ref(false)
  /** How the name begins that somebody spells. */
  let spelled = ''

  const place = computed(() => {
    const item = pointedAt.value
    if (item !== undefined) return list.items().findIndex((one) => list.isSame(one, item))
    return list.hasFound() && !isWithheld.value && list.items().length > 0 ? 0 : -1
  })
  const start = () => (place.value < 0 ? list.chosenPlace() : place.value)

  return {
    /** Of the marked item; -1 for none. */
    place,
    item: computed(() => list.items()[place.value]),
    isWithheld,
    /** What the text has found stays unmarked until somebody types on or uses an arrow. */
    withhold() {
      isWithheld.value = true
    },
    forget() {
      pointedAt.value = undefined
      isWithheld.value = false
      spelled = ''
    },
    /** As far as the list goes. One that was closed begins with what is chosen. */
    step(by: 1 | -1, wasOpen: boolean) {
      const last = list.items().length - 1
      const from = start()
      const next = from < 0 ? (by > 0 ? 0 : last) : wasOpen ? from + by : from
      pointedAt.value = list.items()[Math.min(Math.max(next, 0), last)]
      spelled = ''
    },
    goTo(end: 'Home' | 'End') {
      pointedAt.value = list.items().at(end === 'Home' ? 0 : -1)
    },
    /**
     * Goes to the next item that begins so, and answers whether there is one. "D" and "o" lead to "Dollar", "D" and "D" to the
     * second one with a D, however quickly they are typed.
     */
    spell(letter: string): boolean {
      const from = start()
      const items = list.items()
      const others = [...items.slice(from + 1), ...items.slice(0, from + 1)]
      const find = (text: string, among: readonly Item[]) =>
        among.find((item) => list.titleOf(item).toLocaleLowerCase().startsWith(text.toLocaleLowerCase()))
      const goesOn = spelled ? find(spelled + letter, [...items.slice(Math.max(from, 0)), ...items]) : undefined
      const found = goesOn ?? find(letter, others)
      if (found === undefined) return false
      spelled = goesOn === undefined ? letter : spelled + letter
      pointedAt.value = found
      return true
    },
  }
}
