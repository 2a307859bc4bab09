import type { ObjectDirective } from 'vue'

/**
 * `v-foot` is for a bar that stays in view at the foot of the window. Whatever the keyboard goes to is scrolled clear of
 * it, however many rows the bar takes on a phone.
 */
export const vFoot: ObjectDirective<HTMLElement> = {
  mounted(bar) {
    bars.add(bar)
    observer.observe(bar)
  },
  unmounted(bar) {
    bars.delete(bar)
    observer.unobserve(bar)
    keepClear()
  },
}

const bars = new Set<HTMLElement>()
const observer = new ResizeObserver(keepClear)

function keepClear() {
  const height = Math.max(0, ...[...bars].map(({ offsetHeight }) => offsetHeight))
  document.documentElement.style.scrollPaddingBottom = height ? `calc(${height + 16}px + var(--bottom-inset))` : ''
}
