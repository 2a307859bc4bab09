import { getCurrentInstance, onMounted } from 'vue'

/**
 * What `autofocus` does on a field; vite.config.ts puts it in the place of the widgets' own. Theirs waits 50 ms, in which
 * a scanner types half a code, and then takes the keyboard from wherever it has gone. Ours takes it at once.
 */
export function useAutofocus(props: { autofocus?: boolean }) {
  const field = getCurrentInstance()!
  let hasFocused = false

  onMounted(focus)
  // A field that was hidden when it was drawn gets its turn when it comes into view.
  return { onIntersect: focus }

  function focus() {
    if (!props.autofocus || hasFocused) return
    const input = field.proxy?.$el?.querySelector?.('input:not([type=hidden]), textarea') as HTMLElement | null
    input?.focus()
    hasFocused = document.activeElement === input
  }
}
