/*
 * Checks that a switch set back returns the kind of value it was given, 0 or 1 for a number and a
 * boolean otherwise.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import FlagSwitch from './FlagSwitch.vue'

it.each([
  [0, true, 0],
  [1, false, 1],
  [false, true, false],
  [undefined, true, false],
])('a flag that came as %s reads %s once it is switched, and %s once it is set back', async (stored, other, back) => {
  const props = { label: 'Archive', modelValue: stored as number | undefined }
  const flag = mount(FlagSwitch, { props, global: { plugins: [createWidgets()] } })
  const control = flag.get('input')
  await control.setValue(other)
  // Hands the first emitted value back as a parent would, so the second switching starts from it.
  await flag.setProps({ modelValue: flag.emitted('update:modelValue')![0]![0] as number })
  await control.setValue(!other)
  expect(flag.emitted('update:modelValue')).toEqual([[other], [back]])
})
