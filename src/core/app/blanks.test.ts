/*
 * Checks in a mounted Vuetify field when a blank at the end of the text comes back after a redraw.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick, ref } from 'vue'
import { VTextField } from 'vuetify/components'
import { followBlanks } from './blanks'
import { createWidgets } from './vuetify'

// The listeners sit on the document, so one call serves all cases.
followBlanks()

it.each<[string, (field: HTMLInputElement, name: { value: string }) => unknown, string]>([
  ['stays where the screen is drawn anew before the second one', () => {}, 'New '],
  ['goes once the field is left', (field) => (field.blur(), field.focus()), 'New'],
  ['goes with its words', (_, name) => (name.value = 'Bakery'), 'Bakery'],
])('a blank between two words %s', async (_, happens, text) => {
  const name = ref('')
  const title = ref('')
  const screen = mount(
    {
      components: { VTextField },
      setup: () => ({ name, title }),
      template: '<v-text-field v-model.trim="name" :title="title" />',
    },
    { attachTo: document.body, global: { plugins: [createWidgets()] } },
  )
  const field = screen.find('input')
  field.element.focus()
  await field.setValue('New ')
  // `.trim` keeps "New" in the model while the field shows "New ". Changing the title redraws the
  // field, which then shows "New".
  title.value = 'Drawn anew'
  await nextTick()
  await happens(field.element, name)
  await nextTick()
  // A dispatched keydown types nothing, so the value holds only what the listener restored.
  await field.trigger('keydown', { key: 'y' })
  expect(field.element.value).toBe(text)
})
