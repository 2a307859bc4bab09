/*
 * Looks a customer up by name in the demo store, first while an archived record is the only one
 * with that name, then once an active record shares it.
 */
import { expect, test } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { customerNamed } from './customerNamed'

useDemo()

test('a customer who was archived is found by name, after those who were not', async () => {
  const [archived] = await dispatch('getAllDebtors', { archived: true })
  expect((await customerNamed(archived!.Name))?.Id).toBe(archived!.Id)

  const successor = { ...archived!, Id: undefined, Archive: false, vat: '1099887766' }
  await dispatch('createDebtor', successor)
  const found = await customerNamed(archived!.Name)
  expect(found).toMatchObject({ vat: '1099887766', Archive: false })
})
