/*
 * Mounts a real amount field and plays the events by which a window loses and regains the
 * keyboard, with `document.activeElement` faked to tell the two outcomes apart.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import AmountField from '@/core/kit/form/amounts/AmountField.vue'
import { ignoreOtherWindows } from './otherWindows'
import { createWidgets } from './vuetify'

ignoreOtherWindows()

it('an entry goes on after another window, and has ended where the keyboard moved on meanwhile', async () => {
  const props = { modelValue: 5, isLazy: true }
  const field = mount(AmountField, { props, attachTo: document.body, global: { plugins: [createWidgets()] } })
  const input = field.get('input')
  input.element.focus()
  const active = vi.spyOn(document, 'activeElement', 'get').mockReturnValue(input.element)
  const lookElsewhere = async (back: Element) => {
    await input.trigger('blur')
    window.dispatchEvent(new FocusEvent('blur'))
    active.mockReturnValue(back)
    window.dispatchEvent(new FocusEvent('focus'))
    await nextTick()
  }
  await input.setValue('12.')
  // The keyboard comes back to the same field, so the unfinished "12." has to stand.
  await lookElsewhere(input.element)
  expect(input.element.value).toBe('12.')
  expect(field.emitted('update:modelValue'), 'a phone may have dropped the page meanwhile').toEqual([[12]])
  // Now the body has the keyboard on return, so the field gets its delayed blur. It shows 5 again,
  // since nobody passed the emitted 12 back as a prop.
  await lookElsewhere(document.body)
  expect(input.element.value).toBe('5')
})
