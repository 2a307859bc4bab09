/*
 * Checks what happens to an item on its way into another store. Creating it must stop when that
 * store already has it, its consignment must find the supplier's code over there, and its currency
 * must find the matching record.
 */
import { expect, it } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { consignmentIn, createItemInBranch, sameCurrency } from './requests'

const { controls } = useDemo()

it('replaces no item that the other store has created meanwhile', async () => {
  const item = await dispatch('requireItem', '6001000000377')
  await expect(createItemInBranch('MULONGA', '4102', item)).rejects.toThrow('The other store has')
  // The rejection alone would not show that nothing was sent, so the recorded requests are checked
  // too.
  expect(controls.requests('franchise_stock/', 'POST')).toEqual([])
})

const onNone = { consignement: false, consignmentSupplier: '' }
// The name decides, not the code: 'mkushi growers' turns S012 into K7, while the Union is passed
// over although its code is S012.
it.each([
  ['under a code of its own', [{ SuppCode: 'K7', SupplierName: 'mkushi growers' }], 'K7'],
  ['not, and has somebody else under this code', [{ SuppCode: 'S012', SupplierName: 'Mkushi Growers Union' }], null],
  ['not', [], null],
])('copies an item on consignment to a store that has its supplier %s', async (_case, theirs, code) => {
  controls.behave({ path: 'creditor/kabwata/search', reply: theirs })
  const item = { consignement: true, consignmentSupplier: 'S012' }
  expect(await consignmentIn('kabwata', item)).toEqual(code ? { ...item, consignmentSupplier: code } : onNone)
})

it.each([
  ['by its code, where several have the same sign', { Symbol: '$', code: 'USD' }, 2],
  ['by its sign, where this store has no code for it', { Symbol: 'R' }, 3],
  ['by its sign, where the other store has no code for it', { Symbol: 'P', code: 'BWP' }, 4],
  ['not at all, where only another one has its sign', { Symbol: 'R', code: 'BRL' }, undefined],
])('finds the currency of an item in the other store %s', (_case, own, id) => {
  const money = { id: 9, Name: '', Rate: 1, Base: false }
  const theirs = [
    { ...money, id: 1, Symbol: '$', code: 'NAD' },
    { ...money, id: 2, Symbol: '$', code: 'USD' },
    { ...money, id: 3, Symbol: 'R', code: 'ZAR' },
    { ...money, id: 4, Symbol: 'P' },
  ]
  // For 'R' with BRL no code matches, and ZAR is refused despite its sign because both sides have
  // a code.
  expect(sameCurrency({ ...money, ...own }, theirs)?.id).toBe(id)
})
