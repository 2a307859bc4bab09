/*
 * Mounts the field with a handler that hands each update back as the prop, as a parent's `v-model`
 * would, and reads the input's own validity after each entry.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import EmailField from './EmailField.vue'

it('lets a stored text pass as it is, and refuses a typed one that is no address', async () => {
  const field = mount(EmailField, {
    props: {
      modelValue: 'a@shop.zm; b@shop.zm',
      'onUpdate:modelValue': (modelValue) => field.setProps({ modelValue }),
    },
    global: { plugins: [createWidgets()] },
  })
  const input = field.find('input')
  const isTaken = async (typed: string) => {
    await input.setValue(typed)
    return input.element.checkValidity()
  }
  expect(input.element.checkValidity()).toBe(true)
  expect(await isTaken('a@shop.zm; b')).toBe(false)
  expect(await isTaken('b@shop')).toBe(false)
  expect(await isTaken('b@shop.zm')).toBe(true)
  // A phone's keyboard ends a suggestion with a blank.
  expect(await isTaken('b@shop.zm ')).toBe(true)
  expect(await isTaken('a@shop.zm; b@shop.zm')).toBe(true)
  // `checksAll` ends that exemption for the very same text.
  await field.setProps({ checksAll: true })
  expect(input.element.checkValidity()).toBe(false)
})
