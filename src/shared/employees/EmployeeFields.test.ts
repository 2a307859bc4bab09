import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createWidgets } from '@/core/app/vuetify'
import type { Employee } from './employeeEdit'
import EmployeeFields from './EmployeeFields.vue'

it('shows the flags of a record in whatever spelling they come', () => {
  const isTicked = (whatsappNotify: unknown) =>
    mount(EmployeeFields, {
      props: { isSelfEdit: true, modelValue: { whatsappNotify } as Partial<Employee> },
      global: { plugins: [createWidgets()] },
    }).findAll<HTMLInputElement>('input[type=checkbox]')[1]!.element.checked
  expect([0, '0', 'false', 1, '1', 'true'].map(isTicked)).toEqual([false, false, false, true, true, true])
})
