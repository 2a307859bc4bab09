/*
 * Types a tax number into the mounted fields and hands each emitted value back as the prop, as a
 * parent with `v-model` would.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import TaxpayerFields from './TaxpayerFields.vue'

it.each([
  ['1002 476 615', '1002476615'],
  [' 1002476615 ', '1002476615'],
  ['N / A', 'N / A'],
])('takes the TPIN "%s" as %s', async (typed, tpin) => {
  const fields = mount(TaxpayerFields, {
    props: { nameLabel: 'Name', tpin: '', 'onUpdate:tpin': (taken) => fields.setProps({ tpin: taken }) },
    global: { plugins: [createWidgets()] },
  })
  const input = fields.find<HTMLInputElement>('input[inputmode=numeric]')
  // Key by key, since blanks must survive while the number is still unfinished.
  for (const key of typed) await input.setValue(input.element.value + key)
  expect(fields.props('tpin')).toBe(tpin)
})
