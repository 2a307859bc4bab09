import { onBeforeUnmount, onMounted, watchEffect, type InjectionKey, type Ref } from 'vue'
import { focusedPlace, takeFocus } from '@/core/navigation/keyboardPlace'

/** Provided by a frame whose top bar has "Back", so that a screen doesn't show it a second time. */
export const barKey: InjectionKey<true> = Symbol('bar')

const productTitle = document.title

/** Names the browser's tab after the screen for as long as it is shown. */
export function useDocumentTitle(title: () => string | undefined) {
  watchEffect(() => {
    if (title()) document.title = `${title()} · ${productTitle}`
  })
  onBeforeUnmount(() => {
    if (title()) document.title = productTitle
  })
}

/** Names the tab and moves the focus to the screen, so that Tab and screen readers start at its top. */
export function useScreenArrival(title: () => string | undefined, screen: Readonly<Ref<HTMLElement | null>>) {
  useDocumentTitle(title)
  onMounted(() => {
    const isInUse = focusedPlace()?.closest('input, textarea, select, .v-dialog')
    if (!isInUse && screen.value) focusScreen(screen.value)
  })
}

export function focusScreen(within: ParentNode = document) {
  takeFocus(within.querySelector('h1'), { preventScroll: true })
}
