/*
 * Checks which bucket a permission falls into and which rows a search leaves.
 */
import { expect, it } from 'vitest'
import { groupPermissions } from './permissions'

const rows = Object.entries({
  GRV: 'Receive Stock',
  viewCashUp: 'Cash-Ups',
  createCashUp: 'Cash-Ups',
  autoRecieveFloat: 'Automatic',
  Boffice: 'Access the Back Office',
}).map(([field, title]) => ({ field, title, value: 1 }))

const fieldsBy = (search: string) =>
  [...groupPermissions(rows, search)].map(([bucket, found]) => `${bucket}: ${found.map(({ field }) => field)}`)

// viewCashUp has both "view" and "cash", but Access Control is tried before Financial. Boffice
// gets there by its title alone, and GRV has no keyword at all.
it('puts a permission into the first bucket that fits, and the buckets in the order of their first rows', () => {
  expect(fieldsBy('')).toEqual([
    'Other: GRV',
    'Access Control: viewCashUp,Boffice',
    'Creation: createCashUp',
    'Financial: autoRecieveFloat',
  ])
})

it('searches fields and titles in any letter case', () => {
  expect(fieldsBy('FLOAT')).toEqual(['Financial: autoRecieveFloat'])
  expect(fieldsBy('stock')).toEqual(['Other: GRV'])
})
