import { beforeEach, expect, test, vi } from 'vitest'
import { currenciesOf } from '@demo/finance/currencies.data'
import { ToastService } from '@/core/messages/toasts'
import { hold, stopWaiting } from '@/core/navigation/waiting/holding'
import { Storage } from '@/core/storage/storage'
import { isLikelySlip } from '@/shared/itemFields/priceSlips'
import { readScaleItems } from '@/shared/itemFields/scalePrices'
import { requireRates } from '@/shared/tax/rates'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { useDemo } from '@/testing/demo'
import { chunkedPrices } from './chunkedPrices'
import { priceChanges } from './priceChanges'
import { usePriceEditor } from './priceEditor'
import { priceRow } from './priceRows'

const demo = useDemo()
beforeEach(requireRates)

const rice = () => priceRow({ plu: 'R1', description: 'Rice', inclCost: 100, sellingIncl: 116, taxLabels: '?' })
const sentChunks = () =>
  demo.controls.requests('apply-chunk').map(({ body }) => body as { chunkId: string; changes: object[] })

function repriced(count: number) {
  const changes = priceChanges()
  const rows = Array.from({ length: count }, (_, index) => priceRow({ PLU: `P${index}`, InclCost: 5, SellingIncl: 9 }))
  for (const row of rows) changes.type(row, 'price', 10)
  return { changes, rows, chunked: chunkedPrices(changes, () => rows) }
}

test('an unknown label is reckoned at 16 %, and a 0 of the service is a figure', () => {
  expect(rice()).toMatchObject({ isTaxed: false, stored: { markup: 0, GP: 0 } })
  expect(priceRow({ inclCost: 0, InclCost: 7, price1: 3, oldPrice: 4 }).stored).toMatchObject({ cost: 0, price: 3 })
})

test('a change shows on any row of its item, until it is typed back', () => {
  const changes = priceChanges()
  changes.type(rice(), 'markup', 50)
  expect(changes.figuresOf(rice())).toMatchObject({ price: 174, GP: 33.33 })
  expect(changes.pending()).toEqual([{ plu: 'R1', newCost: 100, newPrice: 174, oldPrice: 116 }])
  changes.type(rice(), 'price', 116)
  expect(changes.count()).toBe(0)
})

test('a price that was worked out from a mistyped cost looks mistyped too', () => {
  const changes = priceChanges()
  changes.type(rice(), 'cost', 10)
  changes.type(rice(), 'markup', 30)
  expect(changes.newPrices().filter(isLikelySlip)).toMatchObject([{ price: 15.08, oldPrice: 116 }])
})

test('a typed margin holds for the cost that is typed after it, and a typed price for any', () => {
  const changes = priceChanges()
  for (const [field, value] of [
    ['markup', 50],
    ['cost', 200],
  ] as const)
    changes.type(rice(), field, value)
  expect(changes.figuresOf(rice())).toMatchObject({ cost: 200, price: 348, markup: 50 })
  changes.type(rice(), 'cost', 0)
  expect(changes.figuresOf(rice()), 'free goods keep their price').toMatchObject({ cost: 0, price: 348, GP: 100 })
  changes.type(rice(), 'cost', 200)
  expect(changes.figuresOf(rice())).toMatchObject({ cost: 200, price: 348, markup: 50 })
  changes.type(rice(), 'price', 300)
  changes.type(rice(), 'cost', 100)
  expect(changes.figuresOf(rice())).toMatchObject({ cost: 100, price: 300 })
})

test.each([
  ['GP', 100],
  ['GP', 150],
  ['markup', -101],
] as const)('%s %d leads to no price and changes nothing', (field, value) => {
  const changes = priceChanges()
  changes.type(rice(), field, value)
  expect(changes.pending()).toEqual([])
})

test('uploaded rows are pending where they differ from what is stored; those without a usable figure are left out', () => {
  const changes = priceChanges()
  const listed = [
    { PLU: 1, InclCost: 2.5, SellingIncl: 3 },
    { PLU: 'SAME', InclCost: 7, SellingIncl: 9 },
  ]
  const { rows, leftOut } = changes.takeUpload(
    [
      { PLU: 1, cost: '2.5', price: 4 },
      { PLU: 2, cost: 30, price: 37.25 * 1.05 },
      { PLU: 'SAME', cost: 7, price: 9 },
      { PLU: 'FREE', cost: 0, price: 0 },
      { PLU: 'EMPTY', cost: 2, price: null },
      { PLU: 'BLANK', cost: 2, price: ' ' },
      { PLU: 'BELOW', cost: 2, price: -4 },
    ],
    listed.map((item) => priceRow(item)),
  )
  expect([rows.length, leftOut]).toEqual([4, ['EMPTY', 'BLANK', 'BELOW']])
  expect(changes.pending()).toEqual([
    { plu: '1', newCost: 2.5, newPrice: 4, oldPrice: 3 },
    { plu: '2', newCost: 30, newPrice: 39.11, oldPrice: 0 },
  ])
})

test('an item that a list has twice is named where its figures differ', () => {
  const changes = priceChanges()
  const uploaded = [
    { PLU: 'NEW ABOVE OLD', cost: 7, price: 10 },
    { PLU: 'SAME', cost: 7, price: 10 },
    { PLU: 'NEW ABOVE OLD', cost: 7, price: 9 },
    { PLU: 'SAME', cost: '7', price: '10.00' },
  ]
  const listed = [priceRow({ PLU: 'NEW ABOVE OLD', InclCost: 7, SellingIncl: 9 })]
  expect(changes.takeUpload(uploaded, listed).disagreeing).toEqual(['NEW ABOVE OLD'])
})

test('a typed price outlives an uploaded list that still has the stored one; a price uploaded before it does not', () => {
  const changes = priceChanges()
  const listed = ['TYPED', 'UPLOADED', 'BOTH'].map((PLU) => priceRow({ PLU, InclCost: 7, SellingIncl: 9 }))
  changes.takeUpload([{ PLU: 'UPLOADED', cost: 7, price: 8 }], listed)
  changes.type(listed[0]!, 'price', 12)
  changes.type(listed[2]!, 'price', 12)
  changes.takeUpload(
    listed.map(({ PLU }) => ({ PLU, cost: 7, price: PLU === 'BOTH' ? 10 : 9 })),
    listed,
  )
  expect(changes.pending().map(({ plu, newPrice }) => [plu, newPrice])).toEqual([
    ['TYPED', 12],
    ['BOTH', 10],
  ])
})

test('a typed cost outlives a list that changes only the price, and a typed price one that changes only the cost', () => {
  const changes = priceChanges()
  const listed = ['COST', 'PRICE'].map((PLU) => priceRow({ PLU, InclCost: 7, SellingIncl: 9 }))
  changes.type(listed[0]!, 'cost', 8)
  changes.type(listed[1]!, 'price', 12)
  const uploaded = [
    { PLU: 'COST', cost: 7, price: 10 },
    { PLU: 'PRICE', cost: 6, price: 9 },
  ]
  changes.takeUpload(uploaded, listed)
  expect(changes.pending()).toMatchObject([
    { plu: 'COST', newCost: 8, newPrice: 10 },
    { plu: 'PRICE', newCost: 6, newPrice: 12 },
  ])
})

test('a figure that puts an uploaded one right outlives its page, as any typed one does', () => {
  const changes = priceChanges()
  const listed = ['TYPED', 'UPLOADED', 'PUT RIGHT'].map((PLU) => priceRow({ PLU, InclCost: 7, SellingIncl: 9 }))
  changes.type(listed[0]!, 'price', 12)
  changes.takeUpload(
    listed.map(({ PLU }) => ({ PLU, cost: 8, price: PLU === 'TYPED' ? 9 : 95 })),
    listed,
  )
  changes.type(listed[2]!, 'price', 9.5)
  expect(changes.typed().map(([plu, { figures }]) => [plu, figures.price])).toEqual([
    ['TYPED', 12],
    ['PUT RIGHT', 9.5],
  ])
})

test('refused rows stay pending, and are retried as they stand by then', async () => {
  const warning = vi.spyOn(ToastService, 'warning')
  const { changes, rows, chunked } = repriced(501)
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
  expect(changes.codes()).toEqual(['P1', 'P2', 'P500'])
  expect(rows[0]!.stored.price).toBe(10)

  changes.type(rows[1]!, 'price', 12)
  changes.type(rows[2]!, 'price', 9)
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
  changes.type(rows[0]!, 'price', 199)
  await chunked.apply()
  await vi.waitFor(() => expect(scaleSaveProduct).toHaveBeenCalledOnce())
  expect(scaleSaveProduct.mock.calls[0]![0].items).toMatchObject([{ PLU, SellingIncl: 199 }])
  delete window.hardwareIPC
})

test('a failed request stops the run and leaves every change pending', async () => {
  const { changes, chunked } = repriced(501)
  demo.controls.behave({ path: 'apply-chunk', status: 500 })
  await expect(chunked.apply()).rejects.toBeDefined()
  expect([sentChunks().length, changes.count()]).toEqual([1, 501])
})

test('a stop between two chunks ends the run as well', async () => {
  const { chunked } = repriced(501)
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 } })
  // As in the desktop shell, whose answer takes a while.
  const askName = vi.spyOn(Storage, 'getPCName').mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 20))
    return 'Till 1'
  })
  const applying = hold(chunked.apply)
  await vi.waitFor(() => expect(chunked.progress.processedChunks).toBe(1), { interval: 1 })
  await vi.waitFor(() => expect(askName).toHaveBeenCalledTimes(2), { interval: 1 })
  stopWaiting()
  await expect(applying).rejects.toThrow('This was not sent, because you stopped waiting.')
  expect([sentChunks().length, chunked.progress.left.length, chunked.progress.unanswered]).toEqual([1, 1, 0])
})

test('whoever stops waiting learns what was applied, what may be and what was not, and goes on from there', async () => {
  const { changes, rows, chunked } = repriced(1100)
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 } })
  demo.controls.behave({ path: 'apply-chunk', delay: 60_000, times: 1 })
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 }, times: 1 })
  const applying = hold(chunked.apply)
  await vi.waitFor(() => expect(sentChunks()).toHaveLength(2))
  stopWaiting()
  await expect(applying).rejects.toThrow('may have been saved')
  expect(chunked.progress).toMatchObject({ appliedRows: 500, totalRows: 1100, unanswered: 500, isRunning: false })
  expect([chunked.progress.left.length, changes.count()]).toEqual([600, 1100])

  changes.type(rows[0]!, 'price', 11)
  await chunked.retry()
  expect(sentChunks().map(({ changes }) => changes.length)).toEqual([500, 500, 500, 100])
  expect(chunked.progress).toMatchObject({ unanswered: 0, left: [] })
  expect(changes.codes(), 'one that was typed over meanwhile').toEqual(['P0'])
})

test.each([
  ['was taken before its run broke off', true],
  ['may have been taken', false],
])('a price that %s can be taken back', async (_, isTaken) => {
  const { changes, rows, chunked } = repriced(501)
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 } })
  demo.controls.behave({ path: 'apply-chunk', status: 504, times: 1 })
  if (isTaken) demo.controls.behave({ path: 'apply-chunk', reply: { applied: 500 }, times: 1 })
  await expect(chunked.apply()).rejects.toBeDefined()

  changes.type(rows[0]!, 'price', 9)
  await chunked.apply()
  expect(sentChunks().at(-2)!.changes).toContainEqual(expect.objectContaining({ plu: 'P0', newPrice: 9 }))
  expect(changes.count()).toBe(0)
})

test.each(['optimized', 'legacy'] as const)(
  'an editor that stays open reckons what it reads at the exchange rate of the moment (%s)',
  async (mode) => {
    const store = demo.world.storeOf(undefined)
    const item = Object.assign(store.stock.rows[0]!, { currency: 2 })
    const { pages, whole, rows } = usePriceEditor(mode)
    for (const rate of [25, 30]) {
      currenciesOf(store).find(2)!.Rate = rate
      await (pages ? pages.start(item.PLU) : whole!.run())
      expect(rows.value.find(({ PLU }) => PLU === item.PLU)).toMatchObject({ exchange: rate })
    }
  },
)

test('what went out from here is no colleague’s change, even where its answer was lost', async () => {
  const { PLU, InclCost, SellingIncl } = demo.world.storeOf(undefined).stock.rows[0]!
  const { changes, update } = usePriceEditor('optimized')
  const row = priceRow({ PLU, InclCost, SellingIncl })
  changes.type(row, 'price', SellingIncl * 4)
  demo.controls.behave({ path: 'apply-chunk', status: 504, times: 1 })
  await update()
  demo.controls.behave({ method: 'GET', path: `/${PLU}`, reply: { PLU, InclCost, SellingIncl: SellingIncl * 4 } })
  for (const price of [SellingIncl * 2, SellingIncl]) {
    changes.type(row, 'price', price)
    demo.controls.behave({ path: 'apply-chunk', status: 500, times: 1 })
    await update()
    expect(sentChunks().at(-1)!.changes).toMatchObject([{ plu: PLU, newPrice: price }])
  }
})

test.each([1, 60])('%d uploaded price(s) take back no cost that has changed since the upload', async (count) => {
  const items = demo.world.storeOf(undefined).stock.rows.slice(0, count)
  const { changes, update } = usePriceEditor('optimized')
  changes.takeUpload(
    items.map(({ PLU, InclCost, SellingIncl }) => ({ PLU, cost: InclCost, price: SellingIncl + 1 })),
    items.map((item) => priceRow(item)),
  )
  const { PLU: plu, InclCost } = items[0]!
  items[0]!.InclCost = InclCost + 2
  await update()
  expect(sentChunks()[0]!.changes).toContainEqual(expect.objectContaining({ plu, newCost: InclCost + 2 }))
})
