/*
 * Runs stock takes against the demo world, so that a test can compare which requests went out,
 * what the stock became and whether the stock take was closed. The chunked tests start from
 * countOf, change its counts between one finalize or retry and the next, and make chosen requests
 * fail through behave. The rest check whether a plan can start, which items it lists and how a
 * workbook is sent.
 */
import { expect, test } from 'vitest'
import { newStockItem } from '@/store/catalogue/stockItem'
import { useDemo } from '@/testing/demo'
import { confirmDialog, dialog } from '@/testing/dialogs'
import { chunkedCount, openChunkedCount, type NumberedStockTake } from './chunkedCount'
import { useCountLines } from './countLines'
import { countTypes, isToBeCounted, planProblem, scopeOf, type CountPlan } from './countPlan'
import { postCountWorkbook } from './requests'

/**
 * The largest count here takes 1,001 items, so the demo store needs more than that.
 */
const demo = useDemo({ items: 1100 })
const full: CountPlan = {
  type: countTypes.full,
  flowMode: 'optimized',
  categories: { main: '', sub: '', sub2: '' },
  listId: null,
}

/**
 * Opens a stock take and counts the first items of the stock as 7 each. The tests change the
 * returned map afterwards, and every count made by goOn reads that same map. Calling goOn again
 * stands for a reloaded page: it starts from the stock take kept last, not from the one that was
 * opened.
 */
async function countOf(items: number) {
  const stock = demo.world.storeOf(undefined).stock.rows
  const counts = new Map(stock.slice(0, items).map(({ PLU }) => [PLU, 7]))
  const held = new Set<string>()
  const scope = scopeOf(full)
  /** What the device holds, for a page that goes on with it. */
  let kept: NumberedStockTake = await openChunkedCount(scope)
  const goOn = () => {
    // The stock take is copied when it is kept, so fields set on it later don't reach the kept one
    // until keep runs again. As keep reads count, it may only run once chunkedCount has returned.
    const count = chunkedCount({ started: kept, scope, counts, held, keep: () => (kept = { ...count.stockTake }) })
    return count
  }
  return { stock, counts, held, count: goOn(), goOn }
}

const chunksSent = () =>
  demo.controls.requests('apply-chunk').map(({ body }) => body as { chunkId: string; lines: object[] })
const closings = () => demo.controls.requests('chunked/finalize').length

test('1,001 counts go in three chunks, and then the stock take closes', async () => {
  const { count } = await countOf(1001)
  expect(await count.finalize()).toBe(true)
  expect(chunksSent().map(({ chunkId, lines }) => `${chunkId}: ${lines.length}`)).toEqual([
    'st-1-c-1: 500',
    'st-1-c-2: 500',
    'st-1-c-3: 1',
  ])
  expect(closings()).toBe(1)
})

test('a retry sends what was refused, corrected or counted since, and nothing else', async () => {
  const { stock, counts, count } = await countOf(3)
  // The gap skips the third item, which was taken as 7 and must not go out again. The fourth lies
  // outside the three that were counted at first.
  const [refused, corrected, , later] = stock.map(({ PLU }) => PLU) as [string, string, string, string]
  counts.set(refused, -1)
  expect(await count.finalize()).toBe(false)
  // Nothing was corrected since, so the retry fails as well, and the stock take has to stay open.
  expect(await count.retry()).toBe(false)
  expect(closings()).toBe(0)

  // The 0 is a count like any other: it must be sent and must empty the stock of that item.
  counts.set(refused, 1).set(corrected, 2).set(later, 0)
  expect(await count.retry()).toBe(true)
  expect(chunksSent().at(-1)).toMatchObject({
    chunkId: 'st-1-retry-1',
    lines: [{ plu: refused }, { plu: corrected }, { plu: later }],
  })
  expect(stock.slice(0, 4).map(({ QTY }) => QTY)).toEqual([1, 2, 7, 0])
  expect(closings()).toBe(1)
})

test('a retry after a broken run also sends the chunks that never went out', async () => {
  const { stock, counts, count } = await countOf(501)
  // Of two rules for one path, the one added last answers first. So the first chunk of 500 comes
  // back with one item refused, and the second, with the single line left of 501, meets the 500
  // status.
  demo.controls.behave({ path: 'apply-chunk', status: 500, times: 1 })
  demo.controls.behave({ path: 'apply-chunk', reply: { applied: 499, failed: [{ PLU: stock[0]!.PLU }] }, times: 1 })
  await expect(count.finalize()).rejects.toThrow()
  expect(closings()).toBe(0)

  await count.retry()
  // Place 0 was refused and place 500 was in the chunk that failed. The 499 that were applied must
  // not be among the lines.
  expect(chunksSent().at(-1)!.lines).toEqual(
    [0, 500].map((place) => ({ plu: [...counts.keys()][place], countedQty: 7 })),
  )
})

test('a chunk whose answer was lost goes out again unasked, with what was corrected', async () => {
  const { stock, counts, count } = await countOf(501)
  demo.controls.behave({ path: 'apply-chunk', status: 504, times: 1 })
  await expect(count.finalize()).rejects.toBeDefined()
  // Corrected while it is unknown whether the first chunk was booked, so the second run has to
  // bring the 8 as well as the 7s.
  counts.set(stock[1]!.PLU, 8)
  expect(await count.finalize()).toBe(true)
  expect(stock.slice(0, 501).map(({ QTY }) => QTY)).toEqual([7, 8, ...Array<number>(499).fill(7)])
})

test('a count that the services hold, or may hold, is known', async () => {
  const { stock, counts, held, count } = await countOf(2)
  const [refused, taken, lost] = stock.map(({ PLU }) => PLU) as [string, string, string]
  counts.set(refused, -1)
  await count.finalize()
  counts.set(lost, 3)
  // The retry carries the refused item along with the third one. Without an answer either may have
  // been booked, so both belong in held beside the one that was taken.
  demo.controls.behave({ path: 'apply-chunk', status: 504, times: 1 })
  await expect(count.retry()).rejects.toBeDefined()
  expect([...held].sort()).toEqual([refused, taken, lost].sort())
})

type Since = [place: number, count: number][]

// Stock lists the expected quantities of the first items, and stockTakes how many were opened in
// all. Where the first item ends at 5, its count of 7 was booked before two were sold and must not
// be booked again. Found as 7 once more after the sale, it ends at 7, by way of a second stock
// take.
test.each<[string, { end: 'lost' | 'never sent' | 'refused'; since: Since; stock: number[]; stockTakes: number }]>([
  ['and nothing was counted since', { end: 'lost', since: [], stock: [5, 7], stockTakes: 1 }],
  ['and a count was corrected', { end: 'lost', since: [[1, 8]], stock: [5, 8], stockTakes: 2 }],
  ['and an item was found as before', { end: 'lost', since: [[0, 7]], stock: [7, 7], stockTakes: 2 }],
  ['and one more was counted', { end: 'lost', since: [[2, 9]], stock: [5, 7, 9], stockTakes: 2 }],
  ['though it is still open', { end: 'never sent', since: [], stock: [5, 7], stockTakes: 1 }],
  [
    'though it is still open, and one more was counted',
    { end: 'never sent', since: [[2, 9]], stock: [5, 7, 9], stockTakes: 2 },
  ],
  ['since it was refused', { end: 'refused', since: [[2, 9]], stock: [7, 7, 9], stockTakes: 1 }],
])('a stock take whose end was not confirmed, %s', async (_, { end, since, stock: expected, stockTakes }) => {
  for (const isReloaded of [false, true]) {
    // Each case runs twice, on the same page and on a reloaded one. Without the restart the second
    // run would find the stock and stock takes of the first.
    demo.world.restart()
    const { stock, counts, count, goOn } = await countOf(2)
    const { rows } = demo.world.storeOf(undefined).table<{ isOpen: boolean }>('stockTakes')
    demo.controls.behave({ path: 'chunked/finalize', status: end === 'refused' ? 409 : 504, times: 1 })
    await expect(count.finalize()).rejects.toBeDefined()
    // The 504 alone doesn't tell whether the end arrived. Closing the row by hand makes it a lost
    // answer; left open, the request never got there.
    if (end === 'lost') rows[0]!.isOpen = false
    // Two are sold meanwhile.
    stock[0]!.QTY = 5

    const later = isReloaded ? goOn() : count
    for (const [place, found] of since) {
      counts.set(stock[place]!.PLU, found)
      // Setting 7 over 7 leaves the map as it was, so the count has to be told that the item was
      // counted again.
      later.countAnew(stock[place]!.PLU)
    }
    expect(await later.finalize()).toBe(true)
    expect(stock.slice(0, expected.length).map(({ QTY }) => QTY)).toEqual(expected)
    // The length of the list checks how many stock takes there are, and its values that none was
    // left open.
    expect(rows.map(({ isOpen }) => isOpen)).toEqual(Array(stockTakes).fill(false))
  }
})

test('services that refuse to close a stock take twice do not keep it open for ever', async () => {
  const { count } = await countOf(2)
  demo.controls.behave({ path: 'chunked/finalize', status: 409, reply: { message: 'Stock take 1 is closed' } })
  demo.controls.behave({ path: 'chunked/finalize', status: 504, times: 1 })
  await expect(count.finalize()).rejects.toBeDefined()
  // Not awaited yet, as it can't end before the question below is answered.
  const ended = count.finalize()
  expect((await dialog('Is stock take 1 closed already?')).question.text).toContain('Stock take 1 is closed')
  await confirmDialog('Is stock take 1 closed already?')
  expect(await ended).toBe(true)
})

test('a stock take without a number is not started', async () => {
  demo.controls.behave({ path: 'chunked/start', reply: { status: 'OPEN' } })
  await expect(openChunkedCount(scopeOf(full))).rejects.toThrow('no number')
})

// Each case changes the full, optimized plan. The custom one has to be legacy, or the message
// about optimized mode would come first.
test.each<[Partial<CountPlan>, string | undefined]>([
  [{}, undefined],
  [{ type: countTypes.negative }, 'Optimized mode supports Full Stock Take and Department only.'],
  [{ type: countTypes.negative, flowMode: 'legacy' }, undefined],
  [{ type: countTypes.department }, 'Please select a Main Category first.'],
  [{ type: countTypes.custom, flowMode: 'legacy' }, 'Please select a Stock Take List first.'],
])('the start of %o: %s', (plan, problem) => expect(planProblem({ ...full, ...plan })).toBe(problem))

test('what was counted before a break stays listed, whatever has become of the item since', async () => {
  const { rows } = demo.world.storeOf(undefined).stock
  const received = rows.find(({ QTY }) => QTY > 0)!
  // Neither code fits a count of negative stock: one item has stock on hand, and the other code
  // isn't in the catalogue. Both must be added to the negative ones, without doubles.
  const counted = [received.PLU, 'an earlier code']
  const { whole } = useCountLines({ ...full, type: countTypes.negative, flowMode: 'legacy' }, () => counted)
  await whole!.run()
  const listed = whole!.value.map(({ PLU }) => PLU)
  expect(listed).toHaveLength(rows.filter(({ QTY }) => QTY < 0).length + counted.length)
  expect(listed).toEqual(expect.arrayContaining(counted))
})

// The minimum in StockSetting wins over the item's own 9, even when it is 0: 5 on hand is below 9
// but not below 0, so that item isn't counted. A quantity equal to the minimum isn't below it.
test.each([
  [countTypes.belowMinimum, 4, 5, true],
  [countTypes.belowMinimum, 5, 5, false],
  [countTypes.belowMinimum, 5, 0, false],
  [countTypes.negative, 0, 5, false],
  [countTypes.negative, -0.5, 5, true],
  [countTypes.full, 9, 5, true],
])('%s with %d on hand and a minimum of %d: %s', (type, QTY, minLevel, isCounted) => {
  const StockSetting = { ...newStockItem().StockSetting, minLevel }
  expect(isToBeCounted(type, { QTY, minLevel: 9, StockSetting })).toBe(isCounted)
})

test('a workbook that may be booked already is not replaced by a corrected one unasked', async () => {
  demo.controls.behave({ path: 'stockImport', reply: {} })
  demo.controls.behave({ path: 'stockImport', breaks: true, times: 1 })
  await expect(postCountWorkbook(new File(['7'], 'count.xlsx'))).rejects.toThrow('may have been saved')
  // Awaited only after the question is confirmed, since the sending waits for that answer.
  const corrected = postCountWorkbook(new File(['17'], 'corrected.xlsx'))
  await confirmDialog('Send it again?')
  await corrected
})
