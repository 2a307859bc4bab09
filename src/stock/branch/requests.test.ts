import { expect, it } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { consignmentIn, createItemInBranch } from './requests'

const { controls } = useDemo()

it('replaces no item that the other store has created meanwhile', async () => {
  const item = await dispatch('requireItem', '6001000000377')
  await expect(createItemInBranch('MULONGA', '4102', item)).rejects.toThrow('The other store has')
  expect(controls.requests('franchise_stock/', 'POST')).toEqual([])
})

const onNone = { consignement: false, consignmentSupplier: '' }
it.each([
  ['under a code of its own', [{ SuppCode: 'K7', SupplierName: 'mkushi growers' }], 'K7'],
  ['not, and has somebody else under this code', [{ SuppCode: 'S012', SupplierName: 'Mkushi Growers Union' }], null],
  ['not', [], null],
])('copies an item on consignment to a store that has its supplier %s', async (_case, theirs, code) => {
  controls.behave({ path: 'creditor/kabwata/search', reply: theirs })
  const item = { consignement: true, consignmentSupplier: 'S012' }
  expect(await consignmentIn('kabwata', item)).toEqual(code ? { ...item, consignmentSupplier: code } : onNone)
})
