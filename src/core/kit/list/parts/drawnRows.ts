import { computed, onScopeDispose, ref, watch, type Ref } from 'vue'

const blockSize = 20
/** Up to here every row stays in the page, where a form can check its fields and the browser can find its words. */
const mostAtOnce = 100
const typingPause = 300

/**
 * The rows to draw, in blocks. A long list without pages draws each block when it comes near.
 * While somebody types into the search only the first block is drawn, so that each key is answered at once.
 */
export function useDrawnRows<Row>(shown: Readonly<Ref<readonly Row[]>>, search: Ref<string>, isPaged: () => boolean) {
  const isTyping = ref(false)
  let pause: ReturnType<typeof setTimeout> | undefined
  watch(search, () => {
    isTyping.value = true
    clearTimeout(pause)
    pause = setTimeout(() => (isTyping.value = false), typingPause)
  })
  onScopeDispose(() => clearTimeout(pause))

  return computed(() => {
    const rows = isTyping.value ? shown.value.slice(0, blockSize) : shown.value
    if (isPaged() || rows.length <= mostAtOnce) return [rows]
    return Array.from({ length: Math.ceil(rows.length / blockSize) }, (_, index) =>
      rows.slice(index * blockSize, (index + 1) * blockSize),
    )
  })
}
