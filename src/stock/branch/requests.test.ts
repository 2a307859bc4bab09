import { expect, it } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { createItemInBranch } from './requests'

const { controls } = useDemo()

it('replaces no item that the other store has created meanwhile', async () => {
  const item = await dispatch('requireItem', '6001000000377')
  await expect(createItemInBranch('MULONGA', '4102', item)).rejects.toThrow('The other store has')
  expect(controls.requests('franchise_stock/', 'POST')).toEqual([])
})
