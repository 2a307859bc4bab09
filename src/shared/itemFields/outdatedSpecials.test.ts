/*
 * Checks when a special is told as dearer than the shelf: once through specials and lines put into
 * the demo store, which outdatedSpecials reads back itself, and once on hand-made lines given
 * straight to dearerThanShelf.
 */
import { expect, test } from 'vitest'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import type { SpecialLine } from '@/store/stockWork/specials'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { outdatedSpecials } from './outdatedSpecials'
import { dearerThanShelf } from './specialPrices'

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
  // 116 is still a cut from 126, so the specials are read, but 115 isn't above it and no line
  // comes back.
  expect(await outdatedSpecials([{ ...lowered, price: 116 }])).toBeUndefined()
})

// A line counts by the price of one: 78 / 3 = 26 is above 25 and told, 74 / 3 is about 24.67 and
// not. An equal price is not told either.
test.each([
  ['a discount', { SpePrice: 30 }, 'K 30'],
  ['a discount', { SpePrice: 25 }, null],
  ['a multi-buy', { HowMany: 3, Price: 78 }, 'K 78 for 3'],
  ['a multi-buy', { HowMany: 3, Price: 74 }, null],
])('%s of %j beside a shelf price of K 25', (_kind, line, price) => {
  const lines = [{ Plu: '77', PluDescription: 'Soap', NormalPrice: 40, ...line }] as unknown as SpecialLine[]
  const items = new Map([['77', { PLU: '77', Description: 'Soap', SellingIncl: 25 } as StockItemRecord]])
  const words = price ? [`Soap: K 25, but ${price} in the special "May"`] : []
  expect(dearerThanShelf(lines, items, 'May')).toEqual(words)
})
