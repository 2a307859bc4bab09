import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import ListChoice from './ListChoice.vue'

it('leads past two employees who go by one name', async () => {
  const choice = mount(ListChoice, {
    props: { items: ['Banda', 'Chanda', 'Chanda', 'Chola'] },
    global: { plugins: [createWidgets()] },
  })
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Tab'])
    await choice.find('input').trigger('keydown', { key })
  expect(choice.emitted('update:modelValue')).toEqual([['Chola']])
})
