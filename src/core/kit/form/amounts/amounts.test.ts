/*
 * Checks amounts at three levels: `readAmount` on bare text, a mounted field with what it emits
 * and refuses, and a screen whose action has to wait for its fields. The field tests mostly turn
 * on the difference between the stored figure, the text shown for it and the entry being typed.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, ref } from 'vue'
import { createWidgets } from '@/core/app/vuetify'
import { useAction } from '@/core/kit/load'
import AmountField from './AmountField.vue'
import { readAmount } from './amounts'

// A blank groups only when three digits follow it: "1 250" is 1250, while "12 50" keeps its blank
// and is no figure. With 3 decimals "1,250" has two readings, so the message offers both.
it.each([
  ['12,50', 2, 12.5, ''],
  ['1,250', 2, 1250, ''],
  ['1,250.5', 3, 1250.5, ''],
  ['1 250', 2, 1250, ''],
  ['12 250,50', 2, 12_250.5, ''],
  ['12 50', 2, null, 'Enter a number such as 1250.5'],
  ['0,250', 3, 0.25, ''],
  [' .5 ', 2, 0.5, ''],
  ['3.00', 0, 3, ''],
  ['', 2, null, ''],
  ['1,250', 3, null, 'Type 1250 or 1.25, without the comma'],
  ['1.250,50', 2, null, 'Enter a number such as 1250.5'],
  ['1e3', 0, null, 'Enter a number such as 1250'],
  ['6001000000377', 2, null, 'At most 100,000'],
  ['-1', 2, null, 'At least 0'],
  ['1.005', 2, null, 'At most 2 decimal places'],
  ['1.5', 0, null, 'Whole numbers only'],
])('"%s" with %i decimals is %s', (typed, decimals, amount, problem) => {
  expect(readAmount(typed, { decimals, min: 0, max: 100_000 })).toEqual({ amount, problem })
})

// The stored 5.004 shows as "5". In the first row 12 and 12.3 are emitted before "12.345" is
// refused, so 5.004 has to be sent to undo them. In the second nothing was emitted before "5x", so
// there is nothing to undo, and "5" then matches the text shown at first and yields 5.004 instead
// of 5.
it.each([
  ['typed on the way to a refused one are taken back', ['12', '12.3', '12.345'], [12, 12.3, 5.004]],
  ['refused at once change nothing, and the old one after them is typed like any other', ['5x', '5'], [5.004]],
  ['typed after a refusal count', ['12.345', '12.34', '12.3x', '7'], [12.34, 5.004, 7]],
  ['typed back are the stored one again, with all its decimals', ['', '5'], [null, 5.004]],
])('figures %s', async (_, entries, heard) => {
  const field = mount(AmountField, { props: { modelValue: 5.004 }, global: { plugins: [createWidgets()] } })
  const input = field.get('input')
  await input.trigger('focus')
  // Nothing hands the emitted values back, so the prop stays 5.004 throughout.
  for (const entry of entries) await input.setValue(entry)
  expect((field.emitted('update:modelValue') ?? []).flat()).toEqual(heard)
})

it('a form that works figures out of an amount hears null while it is refused, and then the old one again', async () => {
  const props = { modelValue: 5.004, refusedIsNull: true }
  const field = mount(AmountField, { props, global: { plugins: [createWidgets()] } })
  // Without `refusedIsNull` the "5x" would emit nothing, as in the second row above.
  for (const entry of ['5x', '5']) await field.get('input').setValue(entry)
  expect(field.emitted('update:modelValue')).toEqual([[null], [5.004]])
})

it('a refused entry stays in its field and stops its form until another figure comes', async () => {
  const field = mount(AmountField, { props: { modelValue: 5 }, global: { plugins: [createWidgets()] } })
  const input = field.get('input')
  // Thirteen digits exceed the field's own upper bound for money, 9,999,999,999, with no `max`
  // given.
  await input.setValue('6001000000377')
  await field.setProps({ modelValue: null })
  // Leaving the field drops the typed text only if it was accepted, so the refused one has to
  // outlast this.
  await input.trigger('blur')
  expect(input.element.value).toBe('6001000000377')
  expect(input.element.checkValidity()).toBe(false)

  await field.setProps({ modelValue: 7 })
  expect(input.element.value).toBe('7')
  expect(input.element.checkValidity()).toBe(true)
})

// Eight digits are still a possible sum of money with 2 decimals, but too many for a quantity with
// 3. `isSigned` mirrors the upper bound, and the bound itself is allowed, so -9999999 passes.
it.each([
  [2, '60010003', ''],
  [3, '60010003', 'At most 9,999,999'],
  [3, '-9999999', ''],
])('with %i decimals %s can be typed or not: "%s"', async (decimals, typed, problem) => {
  const field = mount(AmountField, { props: { decimals, isSigned: true }, global: { plugins: [createWidgets()] } })
  await field.get('input').setValue(typed)
  expect(field.get('input').element.validationMessage).toBe(problem)
})

it('a stored figure stops nothing; only bounds that the form names hold for it', async () => {
  const validityOf = (props: object) =>
    mount(AmountField, { props, global: { plugins: [createWidgets()] } }).get('input').element.validationMessage
  // A typed -12.5 would fail the default minimum of 0, but nobody typed this one.
  expect(validityOf({ modelValue: -12.5 })).toBe('')
  expect(validityOf({ modelValue: -12.5, min: 0.01 })).toBe('At least 0.01')
  expect(validityOf({ modelValue: -12.5, min: 0.01, boundsTypedOnly: true })).toBe('')
})

it('an action waits while an amount of its screen is refused, in a form too, until that is mended or goes away', async () => {
  const sent = vi.fn(async () => {})
  const Screen = defineComponent({
    components: { AmountField },
    props: { hasRow: { type: Boolean, default: true } },
    setup: () => ({ send: useAction(sent), other: ref(1), quantity: ref(2000) }),
    template: `
      <form><AmountField v-model="other" /></form>
      <div v-if="hasRow"><AmountField v-model="quantity" :decimals="3" /></div>
      <button @click="send.run()" />`,
  })
  const screen = mount(Screen, { global: { plugins: [createWidgets()] }, attachTo: document.body })
  // The second field stands outside the form, where no form validation could stop anything: the
  // action itself has to notice it.
  const [inForm, free] = screen.findAll('input')
  const press = () => screen.get('button').trigger('click')

  await inForm!.setValue('x')
  await press()
  expect(sent).not.toHaveBeenCalled()

  await inForm!.setValue('7')
  // The first field is mended by now, so only this one can hold the next press. With 3 decimals
  // "1,500" may be 1500 or 1.5 and is refused.
  await free!.setValue('1,500')
  await press()
  expect(sent).not.toHaveBeenCalled()

  // Takes the refused field off the screen without mending it; its problem must go with it, or the
  // action would stay blocked for good.
  await screen.setProps({ hasRow: false })
  await press()
  expect(sent).toHaveBeenCalledTimes(1)
})
