/*
 * Checks how typed text becomes a figure, first through `readAmount` alone and then in a mounted
 * field whose entry is far too large.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import AmountField from './AmountField.vue'
import { readAmount } from './amounts'

// "1,250" stands here twice: with 2 decimals its comma groups thousands, with 3 it could also mean
// 1.25 and is refused. "3.00" passes as a whole number because zeros at the end don't count as
// places.
it.each([
  ['12,50', 2, 12.5, ''],
  ['1,250', 2, 1250, ''],
  ['1,250.5', 3, 1250.5, ''],
  ['0,250', 3, 0.25, ''],
  [' .5 ', 2, 0.5, ''],
  ['3.00', 0, 3, ''],
  ['', 2, null, ''],
  ['1,250', 3, null, 'Enter a number such as 1250.5'],
  ['1.250,50', 2, null, 'Enter a number such as 1250.5'],
  ['1e3', 0, null, 'Enter a number such as 1250'],
  ['6001000000377', 2, null, 'At most 100,000'],
  ['-1', 2, null, 'At least 0'],
  ['1.005', 2, null, 'At most 2 decimal places'],
  ['1.5', 0, null, 'Whole numbers only'],
])('"%s" with %i decimals is %s', (typed, decimals, amount, problem) => {
  expect(readAmount(typed, { decimals, min: 0, max: 100_000 })).toEqual({ amount, problem })
})

it('a scanned barcode leaves no amount behind, stays in the field and stops its form', async () => {
  const field = mount(AmountField, { props: { modelValue: 5 }, global: { plugins: [createWidgets()] } })
  const input = field.get('input')
  await input.setValue('6001000000377')
  // The parent takes over the null. That must not empty the field, or the refused entry would
  // vanish unseen.
  await field.setProps({ modelValue: null })
  await input.trigger('blur')

  expect(field.emitted('update:modelValue')).toEqual([[null]])
  expect(input.element.value).toBe('6001000000377')
  expect(input.element.checkValidity()).toBe(false)

  // A real figure from outside does replace the refused text.
  await field.setProps({ modelValue: 7 })
  expect(input.element.value).toBe('7')
  expect(input.element.checkValidity()).toBe(true)
})
