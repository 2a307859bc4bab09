/*
 * Drives ListChoice by its keys and reads what was taken from the events it emits.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import ListChoice from './ListChoice.vue'

it('leads past two employees who go by one name', async () => {
  const choice = mount(ListChoice, {
    props: { items: ['Banda', 'Chanda', 'Chanda', 'Chola'] },
    global: { plugins: [createWidgets()] },
  })
  // Were both Chandas listed, the mark of useMark would be found at the first of them again after
  // the step to the second, and Chola could not be reached.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Tab'])
    await choice.find('input').trigger('keydown', { key })
  expect(choice.emitted('update:modelValue')).toEqual([['Chola']])
})

it('takes by Enter what was typed before its list had come', async () => {
  const props = { items: [] as string[], modelValue: null }
  const choice = mount(ListChoice, { props, global: { plugins: [createWidgets()] }, attachTo: document.body })
  const input = choice.get('input')
  input.element.focus()
  await input.setValue('petty')
  // Enter is pressed while the list is still empty and again when it has come; both together may
  // emit a single choice.
  for (const items of [[], ['Main Safe', 'Petty Cash']]) {
    await choice.setProps({ items })
    await input.trigger('keydown', { key: 'Enter' })
    await flushPromises()
  }
  expect(choice.emitted('update:modelValue')).toEqual([['Petty Cash']])
})
