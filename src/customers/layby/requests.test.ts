/*
 * Creates a customer in the demo and checks that it turns up neither among the lay-by customers
 * nor in a group.
 */
import { expect, it } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { readLaybyCustomers } from './requests'

useDemo()

it('gives a new customer no lay-bys and no franchise group that were never entered', async () => {
  const { Id } = await dispatch('createDebtor', { Name: 'Ndola', Surname: 'Deli', vat: '1009988776' })
  expect((await readLaybyCustomers()).map(({ TPIN }) => TPIN)).not.toContain('1009988776')

  // The new customer could be in any group, so the members of all of them are gathered.
  const groups = await dispatch('getAllMainDebtors')
  const members = await Promise.all(groups.map(({ id }) => dispatch('getDebtorsByMainDebtor', id)))
  expect(members.flat().map((member) => member.Id)).not.toContain(Id)
})
