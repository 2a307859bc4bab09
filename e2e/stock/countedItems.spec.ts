import { stock } from '../areaSteps/stock.ts'
import { expectFinalized, finalize, searchField, startCount } from '../areaSteps/stockTake.ts'
import { chooser } from '../chance.ts'
import { scan, type, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

const shelf = stock.filter(({ PLU, archived }) => PLU.length === 13 && !archived).slice(-8)

/** As with a delivery: scanned, typed, looked for and corrected in whatever order, with a paper beside it. */
for (const run of [1, 2, 3])
  test(`a shelf is booked as it was counted, in whatever order: ${run}`, async ({ page, signIn, demo }) => {
    const oneOf = chooser(run)
    const paper = new Map<string, number>()
    await signIn()
    await startCount(page)
    for (let act = 0; act < 16; act += 1) {
      const { PLU, Description } = oneOf(shelf)
      const field = page.getByLabel(`Counted Quantity of ${Description}`, { exact: true })
      const count = oneOf([0, 2.5, 12, 40, 7])
      if (oneOf([true, true, false])) await scan(page, PLU)
      else {
        await typeOver(searchField(page), PLU)
        await page.keyboard.press('Enter')
      }
      // Some go on at once, some look first.
      if (oneOf([true, false])) await expect(field).toBeFocused()
      await type(page, String(count))
      paper.set(PLU, count)
      const key = oneOf(['', 'Tab', 'Enter', 'ArrowDown'])
      if (key) await page.keyboard.press(key)
    }
    await finalize(page)
    await expectFinalized(page)
    const sent = (await demo.received('apply-chunk')).flatMap(
      ({ body }) => (body as { lines: { plu: string; countedQty: number }[] }).lines,
    )
    expect(new Map(sent.map(({ plu, countedQty }) => [plu, countedQty]))).toEqual(paper)
  })
