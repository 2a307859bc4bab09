import { computed, onScopeDispose, ref, shallowRef, watch, type Ref } from 'vue'
import type { RowKey } from '../listProps'

/** Up to here every row stays in the page, where a form can check its fields and the browser can find its words. */
const mostAtOnce = 100
const alwaysDrawn = 20
/** Pixels above and below the window. */
const reach = 500
const typingPause = 300
const rowsWhileTyping = 12

/** A row that is drawn, or the empty space that stands for some that aren't. */
export type Piece<Row> =
  | { key: RowKey; row: Row; gap?: undefined }
  | { key: string; row?: undefined; gap: readonly Row[] }

interface Source<Row> {
  shown: Readonly<Ref<readonly Row[]>>
  search: Ref<string>
  sorted: Ref<unknown>
  /** The element that holds the rows. */
  frame: Readonly<Ref<HTMLElement | null>>
  keyOf: (row: Row) => RowKey
  /** Its field is in use: it is drawn wherever it stands. */
  isInUse: (row: Row) => boolean
}

/**
 * Of a long list, the rows near the window. All of them lie side by side under their keys, so a row stays itself, and a
 * field in it keeps what is being typed, whatever comes, goes or is drawn around it.
 * While somebody types into the search only the first rows are drawn, so that each key is answered at once.
 */
export function useDrawnRows<Row>({ shown, search, sorted, frame, keyOf, isInUse }: Source<Row>) {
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
    let gap: Row[] = []
    rows.forEach((row, place) => {
      if (place < alwaysDrawn || near.value.has(keyOf(row)) || isInUse(row)) {
        gap = []
        pieces.push(pieceOf(row))
      } else {
        if (gap.length === 0 || place % gapSize(place) === 0) pieces.push({ key: `gap ${keyOf(row)}`, gap: (gap = []) })
        gap.push(row)
      }
    })
    return pieces
  })
  const pieceOf = (row: Row): Piece<Row> => ({ key: keyOf(row), row })

  const placesOf = (list: HTMLElement) =>
    [...list.querySelectorAll('[data-row], [data-gap]')].filter((place) => place.closest('[data-rows]') === list)

  // The first margin counts where the page scrolls, the second inside a dialog.
  const observer = new IntersectionObserver(
    (entries) => entries.some(({ isIntersecting }) => isIntersecting) && drawNear(),
    { rootMargin: `${reach}px 0px`, scrollMargin: `${reach}px 0px` },
  )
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

  /** A gap has come near: what lies there is drawn, and what has gone far leaves a gap of its own height. */
  function drawNear() {
    const places = frame.value ? placesOf(frame.value).map((place) => place.getBoundingClientRect()) : []
    if (places.length !== drawn.value.length) return
    const keys = drawn.value.flatMap((piece, index) => {
      const { top, bottom } = places[index]!
      const end = places[index + 1]?.top ?? bottom
      if (!piece.gap) heights.set(piece.key, end - top)
      if (end < -reach || top > window.innerHeight + reach) return []
      return piece.gap ? piece.gap.map(keyOf) : [piece.key]
    })
    near.value = new Set(keys)
  }

  /** `usual` is that of a row which was never drawn. */
  const heightOf = (gap: readonly Row[], usual: number) =>
    gap.reduce((sum, row) => sum + (heights.get(keyOf(row)) ?? usual), 0)

  return { drawn, heightOf }
}

/** Even an empty space takes time to remove when a search begins, so rows far down share fewer of them. */
const gapSize = (place: number) => (place < 400 ? 20 : 80)
