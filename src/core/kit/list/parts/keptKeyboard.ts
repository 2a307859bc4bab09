import { onBeforeUnmount, onMounted } from 'vue'
import { focusScreen } from '@/core/kit/page/screen'
import { isHeld } from '@/core/navigation/waiting/holding'
import { takeFocus } from '@/core/navigation/keyboardPlace'
import { whenDrawn } from '@/core/scanner/scans'

/**
 * A button may go with what it did: "Remove" with its row, "Finalize" with the rows that were ticked. The keyboard then
 * goes on from the row that has taken that place, or else from the top of the screen.
 */
export function keepKeyboard(): void {
  let last: Element | undefined
  let list: Element | null | undefined
  let place = -1
  const rows = () => [...(list?.querySelectorAll<HTMLElement>('[data-row]') ?? [])]

  function note({ target }: FocusEvent) {
    const focused = target as Element
    // A dialog gives the keyboard back.
    if (!focused.closest('.v-main')) return
    last = focused
    list = focused.closest('[data-rows]')
    place = rows().findIndex((row) => row.contains(focused))
  }

  const isLost = () => document.activeElement === document.body && last?.isConnected === false && !isHeld.value

  async function goOn() {
    if (!isLost()) return
    await whenDrawn()
    // Once its rows have loaded again, the list changes once more.
    const isLoading = list?.isConnected && list.getAttribute('aria-busy') === 'true'
    if (!isLost() || isLoading) return
    const row = list?.isConnected ? (rows()[place] ?? rows().at(-1)) : undefined
    if (row) takeFocus(row, { preventScroll: true })
    else focusScreen()
  }

  const changes = new MutationObserver(goOn)
  onMounted(() => {
    document.addEventListener('focusin', note)
    // The keyboard's place may also be lost as a dialog closes, or as the client stops waiting.
    changes.observe(document.body, { childList: true, subtree: true, attributeFilter: ['inert'] })
  })
  onBeforeUnmount(() => {
    document.removeEventListener('focusin', note)
    changes.disconnect()
  })
}
