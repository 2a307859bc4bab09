import { afterAll, beforeEach, vi } from 'vitest'
import { demoSettings } from '@demo/hosts'
import { takeKeptSession } from '@/core/storage/tabSession'

// Settings are read when the first module asks for them.
window.backOfficeSettings = demoSettings('http://localhost')

// Dialogs ask for it; the simulated browser has none.
window.visualViewport ??= Object.assign(new EventTarget(), {
  width: 1024,
  height: 768,
  scale: 1,
  offsetLeft: 0,
  offsetTop: 0,
}) as VisualViewport

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  takeKeptSession()
})

// Messages count down by themselves: their clocks must not outlive the page.
afterAll(async () => {
  if (!document.querySelector('.toast')) return
  const { toasts } = await import('@/core/messages/toasts')
  toasts.splice(0)
  await new Promise((drawn) => setTimeout(drawn))
})

// A busy machine is no failure: the code of a dialog alone can take longer to load than the usual second of waiting.
const { waitFor } = vi
vi.waitFor = (check, options = 15_000) => waitFor(check, options)
