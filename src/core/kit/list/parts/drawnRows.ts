import { computed, onScopeDispose, ref, shallowRef, watch, type Ref } from 'vue'
import type { RowKey } from '../listProps'

/** Up to here every row stays in the page, where a form can check its fields and the browser can find its words. */
const mostAtOnce = 100
const alwaysDrawn = 20
/** Pixels above and below the window, in which rows are drawn, and beyond which they are put away. */
const reach = 500
const far = 3 * reach
const typingPause = 300
const rowsWhileTyping = 12

/** A row that is drawn, or the empty space that stands for some that aren't. */
export type Piece<Row> =
  | { key: RowKey; row: Row; gap?: undefined }
  | { key: string; row?: undefined; gap: { rows: Row[]; height: number } }

export interface DrawnSource<Row> {
  shown: Readonly<Ref<readonly Row[]>>
  search: Ref<string>
  sorted: Ref<unknown>
  /** The element that holds the rows. */
  frame: Readonly<Ref<HTMLElement | null>>
  /** Of a row that was never drawn, in pixels. */
  usualHeight: () => number
  keyOf: (row: Row) => RowKey
  /** Somebody types in a field of the row, so it is drawn wherever it stands. */
  isInUse: (row: Row) => boolean
}

/**
 * Of a long list, the rows near the window. All of them lie side by side under their keys, so a row stays itself, and a
 * field in it keeps what is being typed, whatever comes, goes or is drawn around it.
 * While somebody types into the search only the first rows are drawn, so that each key is answered at once.
 */
export function useDrawnRows<Row>({ shown, search, sorted, frame, usualHeight, keyOf, isInUse }: DrawnSource<Row>) {
  const near = shallowRef<ReadonlySet<RowKey>>(new Set())
  const heights = new Map<RowKey, number>()
  const isTyping = ref(false)
  let pause: ReturnType<typeof setTimeout> | undefined
  watch(search, () => {
    isTyping.value = true
    clearTimeout(pause)
    pause = setTimeout(() => (isTyping.value = false), typingPause)
  })
  // What stood side by side before lies scattered now.
  watch([search, sorted], () => (near.value = new Set()), { flush: 'sync' })

  const drawn = computed((): Piece<Row>[] => {
    const rows = shown.value
    if (isTyping.value) return rows.filter((row, place) => place < rowsWhileTyping || isInUse(row)).map(pieceOf)
    if (rows.length <= mostAtOnce) return rows.map(pieceOf)
    const pieces: Piece<Row>[] = []
    let gap: Piece<Row>['gap']
    rows.forEach((row, place) => {
      const key = keyOf(row)
      if (place < alwaysDrawn || near.value.has(key) || isInUse(row)) {
        gap = undefined
        pieces.push({ key, row })
        return
      }
      if (!gap || place % gapSize(place) === 0) {
        gap = { rows: [], height: 0 }
        pieces.push({ key: `gap ${key}`, gap })
      }
      gap.rows.push(row)
      gap.height += heights.get(key) || usualHeight()
    })
    return pieces
  })
  const pieceOf = (row: Row): Piece<Row> => ({ key: keyOf(row), row })

  /** The row in which somebody types stays where they look, however many come before it. */
  let typedIn: { place: Element; top: number } | undefined
  watch(drawn, () => {
    const place = document.activeElement?.closest('[data-row]')
    const top = place && frame.value?.contains(place) ? place.getBoundingClientRect().top : -1
    typedIn = place && top > 0 && top < window.innerHeight ? { place, top } : undefined
  })
  const keepInPlace = () =>
    typedIn?.place.isConnected && window.scrollBy({ top: typedIn.place.getBoundingClientRect().top - typedIn.top })
  watch(drawn, keepInPlace, { flush: 'post' })

  const placesOf = (list: HTMLElement) =>
    [...list.querySelectorAll('[data-row], [data-gap]')].filter((place) => place.closest('[data-rows]') === list)

  // The first margin counts where the page scrolls, the second inside a dialog.
  const margins = { rootMargin: `${reach}px 0px`, scrollMargin: `${reach}px 0px` }
  const observer = new IntersectionObserver((entries) => {
    const gaps = entries.flatMap(({ isIntersecting, target }) => (isIntersecting ? target : []))
    if (gaps.length > 0) draw(new Set(gaps))
  }, margins)
  watch(
    [drawn, frame],
    () => {
      observer.disconnect()
      if (!frame.value || !drawn.value.some(({ gap }) => gap)) return
      for (const place of placesOf(frame.value)) if (place.matches('[data-gap]')) observer.observe(place)
    },
    { flush: 'post' },
  )
  onScopeDispose(() => (clearTimeout(pause), observer.disconnect()))

  /** Draws the rows of the gaps that have come near. Rows that have gone far meanwhile leave gaps of their own height. */
  function draw(gaps: ReadonlySet<Element>) {
    const places = frame.value ? placesOf(frame.value) : []
    if (places.length !== drawn.value.length) return
    const tops = places.map((place) => place.getBoundingClientRect().top)
    const keys = drawn.value.flatMap(({ key, gap }, index) => {
      if (gap) return gaps.has(places[index]!) ? gap.rows.map(keyOf) : []
      const [top, end = top] = tops.slice(index)
      heights.set(key, end! - top!)
      return end! < -far || top! > window.innerHeight + far ? [] : key
    })
    near.value = new Set(keys)
  }

  return drawn
}

/** Even an empty space takes time to remove when a search begins, so rows far down share fewer of them. */
const gapSize = (place: number) => (place < 400 ? 20 : 80)
