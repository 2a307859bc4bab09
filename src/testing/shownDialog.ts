import { onTestFinished, vi } from 'vitest'
import { DOMWrapper, flushPromises, mount } from '@vue/test-utils'
import { createWidgets } from '@/core/app/vuetify'
import DialogHost from '@/core/dialogs/DialogHost.vue'
import { dialogs } from '@/core/dialogs/dialogs'
import { openQuestions } from '@/core/dialogs/questions'

let isDrawing = false

/**
 * Draws what `openDialog` and `ask` have opened, and answers the dialog of this title as its user handles it.
 *
 *     const saved = openDialog(SupplierForm, { supplier })
 *     const form = await showDialog('Edit Supplier')
 *     await form.type('Name', 'Zambeef')
 *     await form.press('Save')
 *     expect(await saved).toMatchObject({ name: 'Zambeef' })
 */
export async function showDialog(title: string) {
  drawDialogs()
  const element = await vi.waitFor(() => {
    const open = [...document.querySelectorAll<HTMLElement>('.v-dialog.v-overlay--active')]
    return open.findLast((one) => one.getAttribute('aria-label') === title) ?? missing(`dialog "${title}"`)
  })
  const find = <Found extends Element>(selector: string, words: string) =>
    [...element.querySelectorAll<Found>(selector)].find(
      (one) => (one.getAttribute('aria-label') ?? one.textContent.trim()) === words,
    )

  function field(label: string): HTMLInputElement {
    const labelled = find('label', label)?.closest('.v-input')?.querySelector<HTMLInputElement>('input, textarea')
    return labelled ?? find<HTMLInputElement>('input, textarea', label) ?? missing(`field "${label}"`)
  }

  return {
    field,
    type: (label: string, entry: string | number | boolean) => new DOMWrapper(field(label)).setValue(entry),
    async press(label: string) {
      const button = find<HTMLElement>('button', label) ?? missing(`button "${label}"`)
      button.click()
      await flushPromises()
    },
    /** The phone's back key arrives as this, too. */
    async escape() {
      element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
      await flushPromises()
    },
    isOpen: () => element.isConnected && element.classList.contains('v-overlay--active'),
    text: () => element.textContent,
    /** The failure that stands inside it; after a request: `await expect.poll(form.problem).toBe(...)`. */
    problem: () => element.querySelector('.problem')?.textContent,
  }
}

function drawDialogs(): void {
  if (isDrawing) return
  isDrawing = true
  const host = mount(DialogHost, { global: { plugins: [createWidgets()] }, attachTo: document.body })
  onTestFinished(() => {
    host.unmount()
    dialogs.splice(0)
    openQuestions.splice(0)
    isDrawing = false
  })
}

function missing(what: string): never {
  throw new Error(`There is no ${what}`)
}
