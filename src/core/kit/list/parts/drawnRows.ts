import { computed, onScopeDispose, ref, watch, type Ref } from 'vue'

const blockSize = 20
/** Even an undrawn block takes time to remove when a search begins, so rows far down share fewer of them. */
const farBlockSize = 80
const nearRows = 400
/** Up to here every row stays in the page, where a form can check its fields and the browser can find its words. */
const mostAtOnce = 100
const typingPause = 300
const rowsWhileTyping = 12

/**
 * The rows to draw, in blocks. A long list, or a long page of one, draws each block when it comes near.
 * While somebody types into the search only the first rows are drawn, so that each key is answered at once.
 */
export function useDrawnRows<Row>(shown: Readonly<Ref<readonly Row[]>>, search: Ref<string>) {
  const isTyping = ref(false)
  let pause: ReturnType<typeof setTimeout> | undefined
  watch(search, () => {
    isTyping.value = true
    clearTimeout(pause)
    pause = setTimeout(() => (isTyping.value = false), typingPause)
  })
  onScopeDispose(() => clearTimeout(pause))

  return computed(() => {
    const rows = isTyping.value ? shown.value.slice(0, rowsWhileTyping) : shown.value
    if (rows.length <= mostAtOnce) return [rows]
    const blocks: (readonly Row[])[] = []
    for (let first = 0; first < rows.length; first += blocks.at(-1)!.length)
      blocks.push(rows.slice(first, first + (first < nearRows ? blockSize : farBlockSize)))
    return blocks
  })
}
