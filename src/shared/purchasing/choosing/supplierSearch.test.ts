/*
 * Checks that rows wrapped in `content` are unpacked, and that `id` or `SuppCode` gives the code
 * and `Name` or `Supplier` the name, with a number left a number.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { findSuppliers } from './supplierSearch'

const demo = useDemo()

test('suppliers are read from a page too, under their older field names', async () => {
  demo.controls.behave({
    path: '/search',
    reply: {
      content: [
        { id: 7, Name: 'Kariba' },
        { SuppCode: 'S2', Supplier: 'Chisomo' },
      ],
    },
  })
  expect(await findSuppliers('')).toMatchObject([
    { SuppCode: 7, SupplierName: 'Kariba' },
    { SuppCode: 'S2', SupplierName: 'Chisomo' },
  ])
})
