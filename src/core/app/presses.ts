import { ref, watch } from 'vue'

/** From the moment in which the button of the mouse, or a finger, goes down. */
const isPressed = ref(false)

export function followPresses(): void {
  window.addEventListener('mousedown', () => (isPressed.value = true), { capture: true })
  // A menu of the browser keeps the release to itself, but not the next key.
  for (const end of ['mouseup', 'keydown'])
    window.addEventListener(end, () => (isPressed.value = false), { capture: true })
}

/**
 * Whoever presses a switch leaves the last field as the button goes down. A message that appears there at once would move the
 * switch away, which then hears no click. So it awaits this.
 */
export async function pressIsOver(): Promise<void> {
  if (isPressed.value) await new Promise<void>((resolve) => watch(isPressed, () => resolve(), { once: true }))
}
