import { expect, test } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { outdatedSpecials } from './outdatedSpecials'

useDemo()

test('a price below that of a special is told also where the special only starts, but not once it is over', async () => {
  for (const [Name, year] of [
    ['Weekend', '2099'],
    ['Last Summer', '2020'],
  ] as const) {
    const period = { StartDate: `${year}-01-02 08:00`, EndDate: `${year}-01-04 20:00` }
    const { id } = await dispatch('createSpecial', { Name, Type: 'Discount', ...period })
    const line = { Plu: '77', PluDescription: 'Soap', NormalPrice: 126, SpePrice: 115, SpecialId: id, specialID: id }
    await dispatch('addItemToSpecial', line)
  }
  const lowered = { name: 'Soap', PLU: '77', price: 110, oldPrice: 126, cost: 101.5 }
  expect((await outdatedSpecials([lowered]))?.text).toBe('Soap: K 110, but K 115 in the special "Weekend"')
  expect(await outdatedSpecials([{ ...lowered, price: 116 }])).toBeUndefined()
})
