/*
 * Checks how a typed number is read and kept, and how PhoneField settles on a country: from the
 * number, from its select, or Zambia when neither says one.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import PhoneField from './PhoneField.vue'
import { readPhoneNumber, withItsCountry } from './phoneNumbers'

it.each([
  ['0977 123 456', true, '+260977123456', 'ZM'],
  ['+44 20 7946 0958', true, '+442079460958', 'GB'],
  ['12', false, '+26012', 'ZM'],
  ['', false, undefined, undefined],
])('"%s" typed in Zambia: valid %s, %s', (typed, isValid, formattedNumber, country) => {
  expect(readPhoneNumber(typed, 'ZM')).toMatchObject({ isValid, formattedNumber, country })
})

// A number that carries its own +27 has the letters ZA put before it, since the code would
// otherwise stand there twice; the others get +260.
it.each([
  ['977123456', '+260', 'ZM'],
  ['+27821234567', 'ZA', 'ZA'],
  ['', '+260', 'ZM'],
])('the field puts before "%s" no other country than its own', (modelValue, prefix, country) => {
  const field = mount(PhoneField, { props: { label: 'Cell', modelValue }, global: { plugins: [createWidgets()] } })
  expect(field.get('.country').element.firstChild!.textContent!.trim()).toBe(prefix)
  expect(field.get('select').element.value).toBe(country)
})

// With Zambia as the country a number stays as typed. 082 123 4567 gets its +27, a number with a
// "+" keeps its own country, and an empty one stays empty.
it.each([
  ['0977 123 456', 'ZM', '0977 123 456'],
  ['082 123 4567', 'ZA', '+27821234567'],
  ['+260977123456', 'ZA', '+260977123456'],
  ['', 'ZA', ''],
] as const)('"%s" with the country %s is kept as "%s"', (typed, country, kept) => {
  expect(withItsCountry(typed, country)).toBe(kept)
})

it('the field leaves the country of a number that is typed over behind', async () => {
  const field = mount(PhoneField, { props: { label: 'Cell', modelValue: '' }, global: { plugins: [createWidgets()] } })
  for (const typed of ['+27821234567', '0971234567']) await field.get('input').setValue(typed)
  expect(field.get('select').element.value).toBe('ZM')

  // A country picked by hand holds for a number without a "+", unlike the ZA that was read out of
  // the number before.
  await field.get('select').setValue('ZA')
  await field.get('input').setValue('0821234567')
  expect(field.get('select').element.value).toBe('ZA')
})
