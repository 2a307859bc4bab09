/*
 * Mounts the employee form to check two things it shows: the tick of a flag that arrives as number
 * or text, and the hint that a user name is taken.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import { commit } from '@/store/store'
import { useDemo } from '@/testing/demo'
import type { Employee } from './employeeEdit'
import EmployeeFields from './EmployeeFields.vue'

useDemo()

it('shows the flags of a record in whatever spelling they come', () => {
  // The checkbox is found by its position, second in the form for one's own record, so one added
  // before it would shift the index.
  const isTicked = (whatsappNotify: unknown) =>
    mount(EmployeeFields, {
      props: { isSelfEdit: true, modelValue: { whatsappNotify } as Partial<Employee> },
      global: { plugins: [createWidgets()] },
    }).findAll<HTMLInputElement>('input[type=checkbox]')[1]!.element.checked
  expect([0, '0', 'false', 1, '1', 'true'].map(isTicked)).toEqual([false, false, false, true, true, true])
})

// Employee 105 is Joseph himself and gets no hint. For 103 the name matches in spite of its small
// letter, while Kelvin is archived and so leaves his name free.
it.each([
  [105, 'joseph', ''],
  [103, 'joseph', 'Joseph Banda goes by the name Joseph too. Cash-ups tell them apart if you add an initial.'],
  [103, 'Kelvin', ''],
  [103, 'Joseph B', ''],
])('says whose user name employee %i would share as "%s"', (id, Username, hint) => {
  commit('setAllUsers', [
    { id: 103, Username: 'Bwalya', Name: 'Bwalya', Surname: 'Phiri' },
    { id: 105, Username: 'Joseph', Name: 'Joseph', Surname: 'Banda' },
    { id: 106, Username: 'Kelvin', Name: 'Kelvin', Surname: 'Zulu', archived: true },
  ])
  const fields = mount(EmployeeFields, {
    props: { modelValue: { id, Username } as Partial<Employee> },
    global: { plugins: [createWidgets()] },
  })
  // All message lines are joined, so a message that isn't expected fails the test too.
  expect(
    fields
      .findAll('.v-messages')
      .map((line) => line.text())
      .join(''),
  ).toBe(hint)
})
