/*
 * Checks the warning about stores that still keep an employee in a former group, using the demo's
 * stores. The setup creates her for the whole franchise, so that several stores have their own
 * record of her, and each test then changes those records directly before it compares the toasts.
 */
import { beforeEach, expect, it } from 'vitest'
import { toasts } from '@/core/messages/toasts'
import type { EmployeeRecord } from '@/core/storage/records'
import { dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { blankEmployee, createEmployee } from './newEmployee'
import { tellFormerGroup } from './otherStores'

const demo = useDemo()
let faith: EmployeeRecord

beforeEach(async () => {
  await dispatch('refreshState')
  const typed = { Name: 'Faith', Surname: 'Moyo', Type: 'Manager', Email: 'faith@example.com', Cell: '0977 123456' }
  await createEmployee({ ...blankEmployee(), ...typed, Password: '5151', isFranchise: true })
  faith = getters.getAllUsers.find(({ Name }) => Name === 'Faith')!
  // Whatever the setup announced must not count among the messages that a test expects.
  toasts.length = 0
})

/**
 * The record is looked up by name because each store has its own ids.
 */
const changeElsewhere = (store: string, change: object) => {
  const { employees } = demo.world.storeOf(store)
  employees.change(employees.rows.find(({ Name }) => Name === 'Faith')!.id, change)
}

// The head office drops out because she is archived there, and Ndola because she is a Cashier
// there already.
it('names the other stores that keep an employee in the former group', async () => {
  changeElsewhere('mulonga_head', { archived: true })
  changeElsewhere('mulonga_ndola', { Type: 'Cashier' })
  await tellFormerGroup({ ...faith, Type: 'Cashier' }, faith)
  expect(toasts.map(({ message }) => message)).toEqual([
    'Faith Moyo is still in the group Manager at Mulonga Fresh Kabwata, until changed there too.',
  ])
})

it('says nothing where the group stays, or where no other store has the former one', async () => {
  // An unchanged group ends the call before any other store is read.
  await tellFormerGroup({ ...faith, Cell: '0966 000000' }, faith)
  for (const store of ['mulonga_head', 'mulonga_ndola', 'mulonga_kabwata']) changeElsewhere(store, { Type: 'Cashier' })
  await tellFormerGroup({ ...faith, Type: 'Cashier' }, faith)
  expect(toasts).toEqual([])
})

it('names them also where the name was corrected along with the group', async () => {
  // Only the record from before still matches the others, since surname, email and cell number all
  // differ now. The message shows the new name.
  const corrected = { Name: 'Fay', Surname: 'Phiri', Email: 'fay@example.com', Cell: '0966 000000' }
  await tellFormerGroup({ ...faith, ...corrected, Type: 'Cashier' }, faith)
  expect(toasts.map(({ message }) => message)).toEqual([
    'Fay Phiri is still in the group Manager at Mulonga Fresh Kabwata, Mulonga Fresh Ndola, Mulonga Head Office, until changed there too.',
  ])
})
