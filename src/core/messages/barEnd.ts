import { onWatcherCleanup, ref, watchEffect, type Ref } from 'vue'

/**
 * Where the top bar and the page's head end, in pixels: messages stand below, so that their buttons stay in reach. It is
 * measured for as long as one shows, since the bar moves with what is announced above it, and a message of the sign-in is
 * there before the bar.
 */
export function useBarEnd(isShowing: () => boolean): Ref<number> {
  const barEnd = ref(0)
  watchEffect(() => {
    if (!isShowing()) return
    measure()
    const timer = window.setInterval(measure, 100)
    onWatcherCleanup(() => window.clearInterval(timer))
  })

  function measure() {
    const heads = [...document.querySelectorAll('[data-top-bar], [data-page-head]')]
    barEnd.value = Math.max(0, ...heads.map((head) => head.getBoundingClientRect().bottom))
  }
  return barEnd
}
