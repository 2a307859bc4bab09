/*
 * Checks which selling price a captured line ends up with when the shop's price today is 130. The
 * helper fakes the stock reply and sends a single line through the pricing. The first table needs
 * no answer from the user, while the second answers the question that an ambiguous saved price
 * raises.
 */
import { expect, it } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import { started } from '@/shared/capture/lines/lines'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { useDemo } from '@/testing/demo'
import { atTodaysPrices } from './savedPrices'

const demo = useDemo()

/** The item costs K 130 today. */
function captured(fields: Partial<GrvLine>, currencyRate = 1): Promise<GrvLine[]> {
  demo.controls.behave({ path: /stock\/\w+\/RICE$/, reply: { PLU: 'RICE', SellingIncl: '130.00' } })
  const line = started({ PLU: 'RICE', Description: 'Rice', receivedQty: 1, unitCost: 100, ...fields }, 2)
  return atTodaysPrices([line], { symbol: 'K', currencyRate })
}

// With 4.4 saved at 27.3, 120 / 27.3 is 4.3956, the same in cents, so the line follows today's
// price. The unrounded 120 / 27.3 has more than five decimals and counts as worked out, even
// though 120 / 25 would be 4.8.
it.each([
  ['an order that is older than the price', { selling: 120 }, 1, 130],
  ['an order in dollars, rounded to cents', { selling: 4.41 }, 27.3, 130 / 27.3],
  ['a saved voucher on which nobody typed it', { selling: 120, savedShelfPrice: 120 }, 1, 130],
  ['a saved voucher in dollars', { selling: 4.4, savedShelfPrice: 120 }, 27.3, 130 / 27.3],
  ['a saved voucher in dollars, after a new rate', { selling: 120 / 27.3, savedShelfPrice: 120 }, 25, 130 / 25],
  ['a saved voucher on which it was typed', { selling: 150, savedShelfPrice: 120 }, 1, 150],
])("the price of %s is the item's own unless it was typed", async (_, fields, rate, selling) => {
  expect(await captured(fields, rate)).toMatchObject([{ selling, oldSelling: 130 / rate }])
})

// The shop's price was 130 then and is 130 now, so 120 could be either. On a cost of 100 the
// markup is 30 or 20.
it.each([
  ['confirm', 130, 30],
  ['deny', 120, 20],
] as const)(
  'where nobody can tell whether a saved price was typed, the user says it: %s',
  async (by, selling, markup) => {
    const priced = captured({ selling: 120, savedShelfPrice: 130 })
    await expect.poll(() => openQuestions[0]?.question.text).toContain('Rice: K 120 on this voucher, K 130 in the shop')
    openQuestions[0]!.answer({ by, confirmed: by === 'confirm', values: {} })
    expect(await priced).toMatchObject([{ selling, markup }])
  },
)
