/*
 * Follows typed prices from the keystroke to the service and checks the figures on the way. The
 * first tests use `priceChanges` alone, many of them on one item that costs 100 and sells at 116,
 * so the sums can be followed by hand. Later ones send chunks or run a whole editor against the
 * demo shop, whose answers they script with `behave` and whose request log they read with
 * `sentChunks`. A script has to stand before the call that it answers.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { currenciesOf } from '@demo/finance/currencies.data'
import { effectScope } from 'vue'
import { ToastService } from '@/core/messages/toasts'
import { hold, stopWaiting } from '@/core/navigation/waiting/holding'
import { Storage } from '@/core/storage/storage'
import { isLikelySlip } from '@/shared/itemFields/priceSlips'
import { readScaleItems } from '@/shared/itemFields/scalePrices'
import { requireRates } from '@/shared/tax/rates'
import type { PriceFigure } from '@/store/catalogue/priceFigures'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { useDemo } from '@/testing/demo'
import { chunkedPrices } from './chunkedPrices'
import { clashOf } from './clashes'
import { usePriceEditor } from './priceEditor'
import { priceRow, type PriceRow } from './priceRows'
import { asKept, priceChanges, type PriceChanges } from './priceChanges'
import { pricesIn } from './uploadedPrices'

const demo = useDemo()
beforeEach(requireRates)

/**
 * Makes a new row at each call, so changes have to be found by item code and not by object. At 16
 * % VAT the cost of 100 comes to 116, a markup of 0.
 */
const rice = () => priceRow({ plu: 'R1', description: 'Rice', inclCost: 100, sellingIncl: 116, taxLabels: '?' })
const sentChunks = () =>
  demo.controls.requests('apply-chunk').map(({ body }) => body as { chunkId: string; changes: object[] })

const codesOf = (changes: PriceChanges) => changes.all().map(({ row }) => row.PLU)

/**
 * Each row is stored at 9 and typed at 10. A count of 501 makes two chunks, of 500 and of 1, so a
 * run can break off between them.
 */
function repriced(count: number) {
  const changes = priceChanges()
  const rows = Array.from({ length: count }, (_, index) => priceRow({ PLU: `P${index}`, InclCost: 5, SellingIncl: 9 }))
  for (const row of rows) changes.type(row, 'selling', 10)
  return { changes, rows, chunked: chunkedPrices(changes) }
}

// The label `?` has no rate, so `isTaxed` is false while the usual rate still gives 100 × 1.16 =
// 116. An `inclCost` of 0 wins over `InclCost` 7, because only null and undefined fall through to
// the next name.
test('an unknown label is reckoned at 16 %, and a 0 of the service is a figure', () => {
  expect(rice()).toMatchObject({ isTaxed: false })
  expect(priceChanges().figures(rice())).toMatchObject({ markup: 0, grossProfit: 0 })
  expect(priceRow({ inclCost: 0, InclCost: 7, price1: 3, oldPrice: 4 })).toMatchObject({
    InclCost: 0,
    SellingIncl: 3,
  })
})

// Percentages are reckoned without VAT: 174 / 1.16 = 150 over a cost of 100 is a markup of 50 and
// a gross profit of 50 / 150. A gross profit of 40 leads to 100 / 0.6 × 1.16 = 193.33, and that
// rounded price gives a markup of 66.66, not 66.67.
test.each([
  ['selling', 174, { costWithVat: 116, markup: 50, grossProfit: 33.33 }],
  ['grossProfit', 40, { selling: 193.33, markup: 66.66, grossProfit: 40 }],
  ['markup', 50, { selling: 174, grossProfit: 33.33, markup: 50 }],
  ['cost', 0, { selling: 116, markup: 100, grossProfit: 100 }],
  ['selling', 0, { markup: 0, grossProfit: 0 }],
] as const)('a typed %s of %d moves the others', (field, value, expected) => {
  const changes = priceChanges()
  changes.type(rice(), field, value)
  expect(changes.figures(rice())).toMatchObject(expected)
})

test('a change shows on any row of its item, until it is typed back', () => {
  const changes = priceChanges()
  for (const [field, value] of [
    ['selling', 116],
    ['markup', 0],
  ] as const) {
    changes.type(rice(), 'markup', 50)
    expect(changes.pending()).toEqual([{ plu: 'R1', newCost: 100, newPrice: 174, oldPrice: 116 }])
    changes.type(rice(), field, value)
    expect(changes.count()).toBe(0)
  }
})

test('a field that is emptied and left types nothing', () => {
  const changes = priceChanges()
  const unpriced = priceRow({ plu: 'R2', inclCost: 100, sellingIncl: 0 })
  // Null is what an emptied field types. Leaving the field has to drop it, or the item would count
  // as changed.
  changes.type(unpriced, 'markup', null)
  changes.leaveEmpty(unpriced, 'markup')
  expect(changes.count()).toBe(0)
})

test('prices that an earlier release has kept are gone on with', () => {
  const changes = priceChanges()
  // The older form has flat `stored` figures and a bare `price`, without saying which field was
  // typed; `asKept` turns it into what `put` takes.
  const row = { ...rice(), stored: { cost: 100, price: 116 } }
  changes.put(asKept({ row, price: 174 }))
  expect(changes.pending()).toEqual([{ plu: 'R1', newCost: 100, newPrice: 174, oldPrice: 116 }])
})

test('a typed cost changes the markup, and the price stays as it was typed before', () => {
  const changes = priceChanges()
  changes.type(rice(), 'markup', 50)
  changes.type(rice(), 'cost', 120)
  expect(changes.figures(rice())).toMatchObject({ cost: 120, selling: 174, markup: 25 })
})

// A markup follows the delivered cost, 115 × 1.5 × 1.16 = 200.1, while a typed price stays. A
// typed cost outlasts the delivered one, so 120 × 1.5 × 1.16 = 208.8. A cost typed after the
// markup has already fixed the price at 174.
test.each([
  ['markup 50', 200.1],
  ['grossProfit 40', 222.33],
  ['selling 174', 174],
  ['cost 120, markup 50', 208.8],
  ['markup 50, cost 120', 174],
])('a delivery changes the cost of an item for which somebody has typed %s: it sells at %d', (entries, price) => {
  for (const way of ['renew', 'reprice'] as const) {
    const changes = priceChanges()
    const row = rice()
    for (const entry of entries.split(', ')) {
      const [field, value] = entry.split(' ') as [PriceFigure, string]
      changes.type(row, field, Number(value))
    }
    const delivered = { ...rice(), InclCost: 115 }
    changes[way](delivered)
    expect(changes.figures(delivered).selling).toBe(price)
  }
})

test('a markup that is typed while the cost is refused makes the price of the mended cost', () => {
  const changes = priceChanges()
  const juice = priceRow({ PLU: 'J1', InclCost: 18, SellingIncl: 27.14 })
  // With the cost refused, the markup has nothing to work on: the price stays at 27.14 and the 30
  // waits. Each cost typed after that reprices with it, up to 18.35 × 1.3 × 1.16 = 27.67, whereas
  // a cost typed over a good one leaves the price alone.
  changes.type(juice, 'cost', null)
  changes.type(juice, 'markup', 30)
  expect(changes.figures(juice)).toMatchObject({ selling: 27.14, markup: 30 })
  for (const cost of [1, 18, 18.3, 18.35]) changes.type(juice, 'cost', cost)
  expect(changes.pending()).toEqual([{ plu: 'J1', newCost: 18.35, newPrice: 27.67, oldPrice: 27.14 }])
})

test('a price that was worked out from a mistyped cost looks mistyped too', () => {
  const changes = priceChanges()
  changes.type(rice(), 'cost', 10)
  changes.type(rice(), 'markup', 30)
  expect(changes.newPrices().filter(isLikelySlip)).toMatchObject([{ price: 15.08, oldPrice: 116 }])
})

// A gross profit of 100 % would divide the cost by 0, one of 150 % makes the price negative, and
// so does a markup of -101: 100 × -0.01 × 1.16.
test.each([
  ['grossProfit', 100],
  ['grossProfit', 150],
  ['markup', -101],
] as const)('%s %d leads to no price and changes nothing', (field, value) => {
  const changes = priceChanges()
  changes.type(rice(), field, value)
  expect(changes.pending()).toEqual([])
})

test('a workbook types the figures that differ from what is stored, and an empty cell is no figure', () => {
  const listed = [
    { PLU: 1, InclCost: 2.5, SellingIncl: 3 },
    { PLU: 'SAME', InclCost: 7.004, SellingIncl: 9 },
    { PLU: 'TWICE', InclCost: 7, SellingIncl: 9 },
    { PLU: 'NO COST', InclCost: 7, SellingIncl: 9 },
  ]
  // `SAME` equals its stored cost once 7.004 is rounded. For `TWICE` the last row wins, and its
  // 9.00 is the stored price, so the 10 is dropped. Code 2 isn't listed but brings both figures,
  // so it can be taken from the workbook alone; `UNKNOWN` lacks a cost for that.
  const { given, unknown, unusable } = pricesIn(
    [
      { PLU: 1, cost: '2.5', price: 4 },
      { PLU: 2, cost: 30, price: 37.25 * 1.05 },
      { PLU: 'SAME', cost: 7, price: 9 },
      { PLU: 'TWICE', cost: 7, price: 10 },
      { PLU: 'TWICE', cost: '7', price: '9.00' },
      { PLU: 'NO COST', cost: 0, price: 10 },
      { PLU: 'EMPTY', cost: 2, price: null },
      { PLU: 'BLANK', cost: 2, price: ' ' },
      { PLU: 'BELOW', cost: 2, price: -4 },
      { PLU: 'UNKNOWN', cost: null, price: 4 },
    ],
    listed.map((item) => priceRow(item)),
  )
  expect([unknown, unusable]).toEqual([['UNKNOWN'], ['EMPTY', 'BLANK', 'BELOW']])
  // Undefined means that the figure stays as stored. A cost of 0 in the workbook doesn't replace
  // the stored 7, and 39.1125 is rounded to 39.11.
  expect(given.map(({ row, typed }) => [row.PLU, typed.cost?.value, typed.price?.value])).toEqual([
    ['1', undefined, 4],
    ['2', 30, 39.11],
    ['SAME', undefined, undefined],
    ['TWICE', undefined, undefined],
    ['NO COST', undefined, 10],
  ])
})

test('refused rows stay pending, and are retried as they stand by then', async () => {
  const warning = vi.spyOn(ToastService, 'warning')
  const { changes, rows, chunked } = repriced(501)
  // Answers the first chunk only, with the refused codes under either spelling of the key. The
  // second chunk, `P500` alone, goes to the demo shop itself.
  demo.controls.behave({
    path: 'apply-chunk',
    reply: { applied: 498, failed: [{ plu: 'P1' }, { PLU: 'P2' }] },
    times: 1,
  })
  await chunked.apply()
  expect(sentChunks().map(({ chunkId, changes }) => [chunkId, changes.length])).toEqual([
    [expect.stringMatching(/^mp-\d+-c-1$/), 500],
    [expect.stringMatching(/^mp-\d+-c-2$/), 1],
  ])
  // The demo shop doesn't know the last code.
  expect(warning).toHaveBeenCalledWith('Applied 498/501. Some rows failed.')
  expect(codesOf(changes)).toEqual(['P1', 'P2', 'P500'])
  expect(rows[0]!.SellingIncl).toBe(10)

  // `P1` gets another price, and `P2` goes back to its stored 9, which ends its change. The retry
  // has to send `P1` at 12 and `P500`, without `P2`.
  changes.type(rows[1]!, 'selling', 12)
  changes.type(rows[2]!, 'selling', 9)
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 2 } })
  await chunked.retry()
  expect(sentChunks()[2]).toMatchObject({
    chunkId: expect.stringMatching(/^mp-retry-\d+-c-1$/),
    createdBy: 'Chanda',
    changes: [{ plu: 'P1', newPrice: 12 }, { plu: 'P500' }],
  })
  expect([changes.count(), chunked.progress.failed]).toEqual([0, []])
})

test('the scale gets the prices that were taken', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  const [{ PLU, InclCost, SellingIncl }] = (await readScaleItems()) as [StockItemRecord]
  const { changes, rows, chunked } = repriced(0)
  rows.push(priceRow({ PLU: String(PLU), InclCost, SellingIncl }))
  changes.type(rows[0]!, 'selling', 199)
  await chunked.apply()
  await vi.waitFor(() => expect(scaleSaveProduct).toHaveBeenCalledOnce())
  expect(scaleSaveProduct.mock.calls[0]![0].items).toMatchObject([{ PLU, SellingIncl: 199 }])
  delete window.hardwareIPC
})

test('a failed request stops the run and leaves every change pending', async () => {
  const { changes, chunked } = repriced(501)
  // Without `times` this would answer a second chunk too, so one sent chunk shows that the run
  // ended at the failure.
  demo.controls.behave({ path: 'apply-chunk', status: 500 })
  await expect(chunked.apply()).rejects.toBeDefined()
  expect([sentChunks().length, changes.count()]).toEqual([1, 501])
})

test('a stop between two chunks ends the run as well', async () => {
  const { chunked } = repriced(501)
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 } })
  // As in the desktop shell, whose answer takes a while.
  const askName = vi.spyOn(Storage, 'getPCName').mockImplementation(async () => {
    // The name is asked for before a chunk goes out, so the 20 ms open a gap in which the second
    // chunk is due but not sent.
    await new Promise((resolve) => setTimeout(resolve, 20))
    return 'Till 1'
  })
  const applying = hold(chunked.apply)
  await vi.waitFor(() => expect(chunked.progress.processedChunks).toBe(1), { interval: 1 })
  // The second question for the name marks that gap. The usual polling interval of 50 ms could
  // step over it.
  await vi.waitFor(() => expect(askName).toHaveBeenCalledTimes(2), { interval: 1 })
  stopWaiting()
  await expect(applying).rejects.toThrow('This was not sent, because you stopped waiting.')
  expect([sentChunks().length, chunked.progress.left.length, chunked.progress.unanswered]).toEqual([1, 1, 0])
})

test('whoever stops waiting learns what was applied, what may be and what was not, and goes on from there', async () => {
  const { changes, rows, chunked } = repriced(1100)
  // The newest script is used first, so these three work from the bottom up: the first chunk is
  // taken, the second hangs, and this one answers the retry.
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 } })
  demo.controls.behave({ path: 'apply-chunk', delay: 60_000, times: 1 })
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 }, times: 1 })
  const applying = hold(chunked.apply)
  await vi.waitFor(() => expect(sentChunks()).toHaveLength(2))
  stopWaiting()
  await expect(applying).rejects.toThrow('may have been saved')
  expect(chunked.progress).toMatchObject({ appliedRows: 500, totalRows: 1100, unanswered: 500, isRunning: false })
  expect([chunked.progress.left.length, changes.count()]).toEqual([600, 600])

  // `P0` was stored at 10 by the first chunk, so 11 is a new change. The retry sends only the 600
  // that were left, and `P0` keeps waiting.
  changes.type(rows[0]!, 'selling', 11)
  await chunked.retry()
  expect(sentChunks().map(({ changes }) => changes.length)).toEqual([500, 500, 500, 100])
  expect(chunked.progress).toMatchObject({ unanswered: 0, left: [] })
  expect(codesOf(changes), 'one that was typed over meanwhile').toEqual(['P0'])
})

test('a price that was taken before its run broke off can be taken back', async () => {
  const { changes, rows, chunked } = repriced(501)
  demo.controls.behave({ path: 'apply-chunk', status: 500, times: 1 })
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 }, times: 1 })
  await expect(chunked.apply()).rejects.toBeDefined()
  expect(codesOf(changes)).toEqual(['P500'])

  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 2 } })
  // The first chunk made 10 the stored price of `P0`, so its former 9 is a change again. If the
  // failure had discarded that answer, 9 would count as unchanged and never be sent.
  changes.type(rows[0]!, 'selling', 9)
  await chunked.apply()
  expect(sentChunks().at(-1)!.changes).toContainEqual(expect.objectContaining({ plu: 'P0', newPrice: 9 }))
  expect(changes.count()).toBe(0)
})

test.each(['optimized', 'legacy'] as const)(
  'an editor that stays open reckons what it reads at the exchange rate of the moment (%s)',
  async (mode) => {
    const store = demo.world.storeOf(undefined)
    const item = Object.assign(store.stock.rows[0]!, { currency: 2 })
    const { pages, whole, rows } = usePriceEditor(mode)
    // The same editor reads twice, so a rate remembered from the first reading would fail at 30.
    for (const rate of [25, 30]) {
      currenciesOf(store).find(2)!.Rate = rate
      await (pages ? pages.start(item.PLU) : whole!.run())
      expect(rows.value.find(({ PLU }) => PLU === item.PLU)).toMatchObject({ exchange: rate })
    }
  },
)

test('a price whose answer was lost is read again, and can be taken back', async () => {
  const item = demo.world.storeOf(undefined).stock.rows[0]!
  const price = item.SellingIncl
  const { changes, update } = effectScope().run(() => usePriceEditor('optimized'))!
  changes.type(priceRow(item), 'selling', price + 1)
  demo.controls.behave({ path: 'apply-chunk', breaks: true, delay: 100, times: 1 })
  const updating = update()
  await vi.waitFor(() => expect(sentChunks()).toHaveLength(1))
  // Plays the save that reached the service although its answer is lost. `update` has to read the
  // item again to find the change settled.
  item.SellingIncl = price + 1
  await updating
  expect([item.SellingIncl, changes.count()]).toEqual([price + 1, 0])
  changes.type(priceRow(item), 'selling', price)
  await update()
  expect([item.SellingIncl, changes.count()]).toEqual([price, 0])
})

/** When a delivery changes the cost of an item whose price is typed. */
const deliveries: Record<
  string,
  (editor: ReturnType<typeof usePriceEditor>, row: PriceRow, deliver: () => void) => void | Promise<void>
> = {
  'since the list was loaded': ({ changes }, row, deliver) => {
    deliver()
    changes.type(row, 'selling', 777)
  },
  'while its item could not be read': ({ changes }, row, deliver) => {
    // The read of this one item fails once, so the new cost has to come from a later attempt.
    demo.controls.behave({ path: `/${row.PLU}`, status: 503, times: 1 })
    deliver()
    changes.type(row, 'selling', 777)
  },
  'since it was typed': async ({ changes }, row, deliver) => {
    changes.type(row, 'selling', 777)
    // The cost changes only after the item has been asked for, so `update` can't rely on that
    // reading.
    await vi.waitFor(() => expect(demo.controls.requests(`/${row.PLU}`)).toHaveLength(1))
    deliver()
  },
  'since its page was cut off': ({ goOn }, row, deliver) => {
    deliver()
    goOn({ prices: [{ row, typed: { price: { as: 'selling', value: 777 } } }] })
  },
}
test.each(Object.entries(deliveries))(
  'a typed price takes back no cost that has changed %s, and reads no catalogue',
  async (_, changePrice) => {
    const { rows } = demo.world.storeOf(undefined).stock
    // The last one by name stands on no first page.
    const [item] = rows
      .filter(({ archived }) => !archived)
      .toSorted((one, other) => (one.Description > other.Description ? -1 : 1))
    const cost = item!.InclCost + 2
    const editor = usePriceEditor('optimized')
    // `priceRow` runs before the delivery, so the row holds the old cost. Sending that one would
    // undo the delivery's cost along with setting the price.
    await changePrice(editor, priceRow(item!), () => (item!.InclCost = cost))
    await editor.update()
    expect(sentChunks()).toMatchObject([{ changes: [{ plu: item!.PLU, newCost: cost, newPrice: 777 }] }])
    expect(demo.controls.requests('StockSearch')).toEqual([])
  },
)

test.each([
  [20, 2, 'are read again while they wait'],
  [60, 6, 'are read again while they wait'],
  [20, 60, 'are read again at the press, where the device was asleep'],
  [20, 9, 'are read again once the window is in sight again'],
])('the costs of %d items whose prices were typed %d minutes ago %s', async (count, minutes, when) => {
  // `setTimeout` stays real, so whatever waits on it during `update` goes on. Only the clock and
  // the intervals are moved by hand.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const items = demo.world
    .storeOf(undefined)
    .stock.rows.filter(({ archived }) => !archived)
    .slice(0, count)
  const { changes, update } = effectScope().run(() => usePriceEditor('optimized'))!
  for (const item of items)
    changes.put({ row: priceRow(item), typed: { price: { as: 'selling', value: item.SellingIncl + 1 } } })
  const { PLU: plu, InclCost } = items[0]!
  items[0]!.InclCost = InclCost + 2
  const isCovered = when.includes('window')
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(isCovered)
  // Setting the clock fires no interval, as on a device that slept, while advancing it runs those
  // that fall due.
  if (when.includes('asleep')) vi.setSystemTime(Date.now() + minutes * 60_000)
  else vi.advanceTimersByTime(minutes * 60_000)
  hidden.mockRestore()
  if (isCovered) document.dispatchEvent(new Event('visibilitychange'))
  await update()
  expect(sentChunks()[0]!.changes).toContainEqual(expect.objectContaining({ plu, newCost: InclCost + 2 }))
})

// A typed price clashes with another price and a typed cost with another cost, but not crosswise.
// A markup is different: the delivered cost moves its price from 174 to 115 × 1.5 × 1.16 = 200.1,
// which the user hasn't seen.
test.each([
  ['selling 174', { SellingIncl: 130 }, 'Rice: your price K 174, theirs K 130'],
  ['selling 174', { InclCost: 115 }, undefined],
  ['cost 120', { InclCost: 115 }, 'Rice: your cost K 120, theirs K 115'],
  ['cost 120', { SellingIncl: 130 }, undefined],
  ['markup 50', { InclCost: 115 }, 'Rice: K 200.1 in place of K 174, at its present cost of K 115'],
])('%s was typed, and a colleague has saved %o: the user hears "%s"', (entry, saved, expected) => {
  const changes = priceChanges()
  const [field, value] = entry.split(' ') as [PriceFigure, string]
  changes.type(rice(), field, Number(value))
  changes.renew({ ...rice(), ...saved })
  expect(changes.all().map(clashOf)).toEqual([expected])
})

// What counts is whether the price was already being typed when the colleague's 130 was read.
// After `selling 1` it was, so the 130 stayed out of sight. After a typed cost, the 130 was there
// before 174 was typed over it.
test.each([
  ['selling 1', 'selling 174', 'Rice: your price K 174, theirs K 130'],
  ['cost 120', 'selling 174', undefined],
])('a colleague\'s price is read behind %s, and %s is typed then: the user hears "%s"', (begun, ended, expected) => {
  const changes = priceChanges()
  const row = rice()
  for (const entry of [begun, ended]) {
    const [field, value] = entry.split(' ') as [PriceFigure, string]
    changes.type(row, field, Number(value))
    changes.reprice({ ...row, SellingIncl: 130 })
  }
  expect(changes.all().map(clashOf)).toEqual([expected])
})

test('nobody is asked about a price that comes back as the emptied cost beneath it is left', () => {
  const changes = priceChanges()
  const unpriced = priceRow({ plu: 'R2', inclCost: 100, sellingIncl: 0 })
  changes.type(unpriced, 'markup', 50)
  changes.type(unpriced, 'cost', null)
  // Leaving the emptied cost brings back the stored 100, and with it the 174 that the markup of 50
  // makes. The change stays pending, but raises no question.
  changes.leaveEmpty(unpriced, 'cost')
  expect(changes.all().map(clashOf)).toEqual([undefined])
})

test('an entry that was refused before its page was cut off holds all prices, wherever its row stands', async () => {
  const earlier = priceChanges()
  earlier.type(rice(), 'cost', null, '18.345')
  earlier.type(rice(), 'markup', 30)
  const { changes, goOn, update } = usePriceEditor('optimized')
  // After the round trip through JSON the row is another object, so the refused text has to be
  // found by item code.
  goOn({ prices: JSON.parse(JSON.stringify(earlier.all())) })
  expect(changes.refusedEntry(rice(), 'cost')).toBe('18.345')
  await update()
  expect(sentChunks()).toEqual([])
})
