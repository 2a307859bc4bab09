/*
 * Plays random but bounded sequences of acts on two screens, a stock count and a stock transfer,
 * and compares what the service received with a record kept alongside. Each run builds one chooser
 * from its number and draws its decisions from it: item, quantity, way of entry and key. The
 * record is updated in the same act as the screen, so a step added to one needs its counterpart in
 * the other.
 */
import { stock } from '../areaSteps/stock.ts'
import { expectFinalized, finalize, searchField, startCount } from '../areaSteps/stockTake.ts'
import { ending, rows } from '../areaSteps/transfers.ts'
import { chooser } from '../chance.ts'
import { field, scan, told, type, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

/**
 * At most eight items for 16 or 14 acts, so some item has to come up again and its earlier figure
 * is met.
 */
const shelf = stock.filter(({ PLU, archived }) => PLU.length === 13 && !archived).slice(-8)

/** As with a delivery: scanned, typed, looked for and corrected in whatever order, with a paper beside it. */
for (const run of [1, 2, 3])
  test(`a shelf is booked as it was counted, in whatever order: ${run}`, async ({ page, signIn, demo }) => {
    const oneOf = chooser(run)
    // A later count replaces the earlier one: 12 and then 2.5 for the same PLU leaves 2.5. A count
    // of 0 is kept too, so it has to be sent as a line.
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
      // With the empty choice the figure stays open in its field, and the next scan, search or the
      // finalizing has to take it.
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

/** Scanned one after the other, some twice, and corrected on the list, with a paper beside it. */
for (const run of [1, 2, 3])
  test(`a van is sent as it was loaded, in whatever order: ${run}`, async ({ page, signIn, demo }) => {
    const oneOf = chooser(run)
    /** Each scan makes a line of its own. */
    const paper = new Map<string, number[]>()
    const count = field(page, 'Sending QTY')
    await signIn()
    await page.goto('/transfer-items?storeID=4102')
    await expect(ending(page, 'Send Stock')).toBeEnabled()
    for (let act = 0; act < 14; act += 1) {
      const { PLU, Description } = oneOf(shelf)
      const loaded = oneOf([1, 2.5, 7, 10])
      // Only an item with exactly one line is corrected, since a second line would make the "Edit
      // Quantity" button ambiguous.
      if (paper.get(PLU)?.length === 1 && oneOf([true, false])) {
        if (await count.isVisible()) await page.keyboard.press('Enter')
        await expect(count).toBeHidden()
        await rows(page, Description).getByRole('button', { name: 'Edit Quantity' }).click()
        await expect(field(page, 'Sending Qty')).toBeFocused()
        await type(page, `${loaded}\n`)
        await expect(field(page, 'Sending Qty')).toBeHidden()
        paper.set(PLU, [loaded])
      } else {
        await scan(page, PLU)
        await expect(count).toBeFocused()
        await type(page, String(loaded))
        paper.set(PLU, [...(paper.get(PLU) ?? []), loaded])
        // The next scan adds it as well.
        if (oneOf([true, false])) {
          await page.keyboard.press('Enter')
          // One more Enter would press what was pressed before the scan.
          await expect(count).toBeHidden()
        }
      }
    }
    if (await count.isVisible()) await page.keyboard.press('Enter')
    await expect(count).toBeHidden()
    await ending(page, 'Send Stock').click()
    await told(page, 'Stock Sent Successfully')
    const [sent] = await demo.received('inititateTransfer')
    const { items } = sent!.body as { items: { Plu: string; sendQty: number }[] }
    const sentOf = (code: string) => items.filter(({ Plu }) => Plu === code).map(({ sendQty }) => sendQty)
    expect(new Map([...paper.keys()].map((code) => [code, sentOf(code)]))).toEqual(paper)
    // The map above looks only at codes on the paper. The total also catches lines for other
    // codes: [1, 7] and [10] make three.
    expect(items).toHaveLength([...paper.values()].flat().length)
  })
