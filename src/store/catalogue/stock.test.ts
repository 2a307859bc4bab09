/*
 * Runs the catalogue's store actions, and the stock work built on them, against a demo service
 * whose item rows the tests can read directly. A test dispatches an action, then compares its
 * result, the store's getters, the recorded requests and the service's rows. `behave` scripts a
 * reply for a matching path, which is how refusals, delays and odd replies come about. Actions
 * that ask something are started without awaiting them, since they settle only after their dialog
 * has been answered or left. Request counts start afresh in each test.
 */
import { expect, test, vi } from 'vitest'
import { router } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { confirmDialog, leaveDialog } from '@/testing/dialogs'
import { reloadCount } from '@/core/navigation/reload'
import { useDemo } from '@/testing/demo'
import { inChunks } from '@/store/stockWork/inChunks'
import { conversionProblem } from '@/store/stockWork/stockAdjustments'
import { newStockItem } from './stockItem'
import { commit, dispatch, getters } from '@/store/store'

/**
 * The number of items carries several expectations: two catalogue pages of 200, a stock take of
 * 400 items, and the 1001 rows of the chunked count.
 */
const demo = useDemo({ items: 400 })
/**
 * These are the service's own rows, changed in place, so a row taken before an action shows the
 * new quantity or cost afterwards. Copy a value first if the test needs the old one.
 */
const stock = () => demo.world.storeOf(undefined).stock.rows
const made = () => stock().find(({ StockSetting }) => StockSetting.Made)!

// The code holds a percent sign, a blank and a slash, and `getItemByPLU` makes it part of the
// address path. It is found again only if it is escaped there as one segment.
test('what is created is found by search, by its code and in the list that other screens read', async () => {
  await dispatch('addStockItem', {
    ...newStockItem(),
    PLU: '50% OFF/2',
    Description: 'Clearance Box',
    Department: 'Groceries',
  })
  expect(demo.controls.requests('createItem')[0]!.query).toEqual({ user: 'Chanda' })

  expect(await dispatch('getItemByPLU', '50% OFF/2')).toMatchObject({ Description: 'Clearance Box' })
  expect(await dispatch('validateItemCode', '50% OFF/2')).toBe(true)
  expect(await dispatch('miniSearchStock', 'clearance')).toHaveLength(1)
  const found = await dispatch('getAllStock', { Description: 'clearance', limit: 50, OrderBy: ['Description asc'] })
  expect(found.map(({ PLU }) => PLU)).toEqual(['50% OFF/2'])
  expect(getters.getStock).toEqual(found)
})

test('the quick search names the currency that an item sells in, which services may know only by its number', async () => {
  // The currencies must be loaded first, because the search looks up the symbol by number. Item 1
  // has currency 2 and gets "$", item 2 has currency 1 and gets "K", item 3 has neither and falls
  // back to the base currency's "K", and item 4 keeps the "R" it came with.
  await dispatch('requireCurrencies')
  const items = [{ PLU: '1', currency: 2 }, { PLU: '2', currency: 1 }, { PLU: '3' }, { PLU: '4', symbol: 'R' }]
  demo.controls.behave({ path: '/search', reply: items })
  expect((await dispatch('miniSearchStock', 'rice')).map(({ symbol }) => symbol)).toEqual(['$', 'K', 'K', 'R'])
})

test('a slow older search does not replace the list of a newer one, and a failed one leaves it', async () => {
  // Only the first request is slowed, so the search for rice ends after the one for soap. It took
  // its search number earlier, no longer holds the latest one, and therefore returns its rows
  // without committing them.
  demo.controls.behave({ path: 'StockSearch', delay: 60, times: 1 })
  const [, newer] = await Promise.all([
    dispatch('getAllStock', { Description: 'rice' }),
    dispatch('getAllStock', { Description: 'soap' }),
  ])
  expect(getters.getStock).toEqual(newer)

  demo.controls.behave({ path: 'StockSearch', status: 500, times: 1 })
  await expect(dispatch('getAllStock', { Description: 'rice' })).rejects.toThrow()
  expect(getters.getStock).toEqual(newer)

  // `clearStock` raises the search number while this search is under way, so its late reply still
  // resolves but must not fill the list again.
  const late = dispatch('getAllStock', { Description: 'rice' })
  commit('clearStock')
  await late
  expect(getters.getStock).toEqual([])
})

test('the catalogue is read page by page, each item once', async () => {
  const first = await dispatch('browseStockByCursor')
  expect(demo.controls.requests('browse')[0]!.query).toEqual({
    cursor: '',
    limit: '200',
    search: '',
    department: '',
    subDep: '',
    subDep2: '',
  })
  // A limit of 0 falls back to 200, as a missing one does. The second page thus holds the
  // remaining 200 items and reports that nothing follows.
  const second = await dispatch('browseStockByCursor', { cursor: first.nextCursor, limit: 0 })
  expect([first.hasMore, second.hasMore]).toEqual([true, false])
  // Two pages of 200 give 400 different codes only if no item stands on both.
  expect(new Set([...first.items, ...second.items].map(({ PLU }) => PLU)).size).toBe(400)
})

test('a picture goes to every store that was chosen, once, else to the current one', async () => {
  await dispatch('setItemImage', {
    plu: '1',
    imageBase64: 'x',
    storeDBs: ['mulonga_ndola', '', 'mulonga_ndola', 'mulonga_cairo'],
  })
  // A blank store name is dropped, which leaves no choice, so the request goes to the current
  // store. That is the second "mulonga_cairo" below. The empty picture removes the one sent there
  // before, and so the image read at the end is empty.
  await dispatch('setItemImage', { plu: '1', imageBase64: '', storeDBs: [''] })
  const sent = demo.controls.requests('addImage')
  expect(sent.map(({ path }) => path.split('/').at(-2))).toEqual(['mulonga_ndola', 'mulonga_cairo', 'mulonga_cairo'])
  expect(sent[0]!.body).toEqual({ plu: '1', imageBase64: 'x' })
  expect(await dispatch('getItemImage', '1')).toBeFalsy()
})

test('a changed code takes the item along, and a refused one keeps the dialog open', async () => {
  // An item with a recipe is used so that the test can also see its ingredients move to the new
  // code.
  const [{ PLU: taken }, item] = [stock()[1]!, made()]
  const old = item.PLU
  router.addRoute({ name: 'stock-edit', path: '/stock-edit', component: {} })
  // The open page names the item in its query. After the change the old code there would lead to
  // no item, so the query has to follow and the page has to load again.
  await router.push({ name: 'stock-edit', query: { plu: old } })
  const reloads = reloadCount.value
  const changed = dispatch('changeCode', old)

  // Each refused answer returns its message and leaves the dialog open, so the next call answers
  // the same dialog.
  expect(await confirmDialog('Change Stock Code / Barcode', { code: '' })).toBe('New Code required')
  expect(await confirmDialog('Change Stock Code / Barcode', { code: taken })).toBe(
    `Request failed: Stock code ${taken} is in use already`,
  )
  await confirmDialog('Change Stock Code / Barcode', { code: 'BREAD-1' })
  await confirmDialog('Success')
  expect(await changed).toBe('BREAD-1')

  expect(router.currentRoute.value.fullPath).toBe('/stock-edit?plu=BREAD-1')
  expect(reloadCount.value).toBe(reloads + 1)
  expect(await dispatch('getItemByPLU', 'BREAD-1')).toMatchObject({ Description: item.Description })
  expect(await dispatch('getIngredients', 'BREAD-1')).toHaveLength(3)
  expect(await dispatch('getItemByPLU', old)).toBeNull()
  await expect(dispatch('requireItem', old)).rejects.toThrow('no such item')
})

test('many codes change one by one; a refused one does not stop the others', async () => {
  const [one, two, three] = stock()
  // The order matters: the first change takes N1, which is why the second is refused, and the
  // third shows that the run goes on.
  const results = await dispatch('massUpdateStockCodes', [
    { oldPLU: one!.PLU, newPLU: 'N1', Description: 'One' },
    { oldPLU: two!.PLU, newPLU: 'N1' },
    { oldPLU: three!.PLU, newPLU: 'N3' },
  ])
  expect(results.map(({ success, error }) => [success, error])).toEqual([
    [true, null],
    [false, 'Stock code N1 is in use already'],
    [true, null],
  ])
  // The second change was given no description, and its result holds an empty text instead of
  // nothing.
  expect(results[1]).toMatchObject({
    Description: '',
    raw: { message: 'Stock code N1 is in use already' },
    showRaw: false,
  })
  expect(demo.controls.requests('updatePLU')[0]!.body).toMatchObject({ username: 'Chanda', pc: expect.any(String) })
})

test('an adjustment changes the quantity; 0 and a blank reason are taken as they are', async () => {
  const item = stock()[0]!
  const before = item.QTY
  const adjusted = dispatch('adjustStock', item)
  // Type 1 removes stock. A quantity of null counts as missing, whereas the 0 in the next answer
  // passes and only the empty reason is refused. A single blank is then accepted as a reason,
  // since that field is taken as typed.
  expect(await confirmDialog('Adjust Qty', { adjustmentType: 1, qty: null, reason: 'x' })).toBe(
    'Please enter a valid Adjustment Quantity',
  )
  expect(await confirmDialog('Adjust Qty', { adjustmentType: 1, qty: 0, reason: '' })).toBe(
    'Please enter a valid Reason',
  )
  // The refusal holds for one request. The dialog stays open after it, and the same answer is
  // booked when it is confirmed again.
  demo.controls.behave({ path: 'adjustment', status: 400, reply: { message: 'Stock is locked' }, times: 1 })
  expect(await confirmDialog('Adjust Qty', { adjustmentType: 1, qty: 2, reason: ' ' })).toBe('Stock is locked')
  await confirmDialog('Adjust Qty', { adjustmentType: 1, qty: 2, reason: ' ' })
  await adjusted
  expect(item.QTY).toBeCloseTo(before - 2, 3)

  const left = dispatch('adjustStock', item)
  await leaveDialog('Adjust Qty')
  await left
  // One request was refused and one was booked. Answers that fail validation, and a dialog that is
  // left, send nothing.
  expect(demo.controls.requests('adjustment')).toHaveLength(2)
})

test('a conversion moves stock between items, but never into the item it came from', async () => {
  const [from, to, other] = [stock()[0]!, stock()[1]!, stock()[2]!]
  vi.spyOn(router, 'push').mockResolvedValue(undefined)
  const before = to.QTY
  // The receiver with quantity 0 is left out of the request, and quantities typed as text are sent
  // as numbers.
  await dispatch('processConversion', {
    fromPlu: from.PLU,
    fromQty: '2',
    receivers: [
      { PLU: other.PLU, toQty: 0 },
      { PLU: to.PLU, toQty: '8' },
    ],
  })
  expect(to.QTY).toBeCloseTo(before + 8, 3)
  expect(demo.controls.requests('newConvertion')[0]!.body).toEqual({
    fromPlu: from.PLU,
    fromQty: 2,
    user: 'Chanda',
    updateReceiverCost: true,
    receivers: [{ PLU: to.PLU, toQty: 8 }],
  })

  // Codes are compared without regard to case or outer blanks, so "ab " and "AB" are the same
  // item. The second form has neither `fromPlu` nor receivers and gets the same refusal.
  for (const conversion of [
    { fromPlu: 'ab ', receivers: [{ PLU: 'AB', toQty: 1 }] },
    { PLU: 'AB', toQty: 1 },
  ]) {
    await expect(dispatch('processConversion', conversion)).rejects.toThrow(
      'Produced item cannot be the same as deducting item',
    )
  }
  // Still the one request from above: both refusals came before anything was posted.
  expect(demo.controls.requests('newConvertion')).toHaveLength(1)
})

// Several cases break more than one rule and so fix the order of the checks. With quantity '' and
// a receiver that has no code, the quantity to deduct is reported first; with "sack" produced from
// "sack" at quantity 0, the quantity is reported before the identical item. Unlike
// `processConversion`, which drops a receiver with quantity 0, this check refuses it.
test.each<[problem: string | undefined, conversion: Parameters<typeof conversionProblem>[0]]>([
  [
    undefined,
    {
      fromPlu: 'sack',
      fromQty: '0.5',
      receivers: [
        { PLU: 'x1', toQty: 4 },
        { PLU: 'x2', toQty: '2.5' },
      ],
    },
  ],
  ['Select Deducting Item', { fromQty: 0, receivers: [] }],
  ['Qty to deduct must be greater than 0', { fromPlu: 'sack', fromQty: '', receivers: [{ toQty: 0 }] }],
  ['Select all Produced Items', { fromPlu: 'sack', fromQty: 1, receivers: [{ PLU: 'x1', toQty: 0 }, { toQty: 1 }] }],
  ['Add at least one Produced Item', { fromPlu: 'sack', fromQty: 1 }],
  [
    'All produced quantities must be greater than 0',
    { fromPlu: 'sack', fromQty: 1, receivers: [{ PLU: 'sack', toQty: 0 }] },
  ],
  [
    'Produced item cannot be the same as deducting item',
    { fromPlu: 'ABC', fromQty: 1, receivers: [{ PLU: 'abc ', toQty: 1 }] },
  ],
  [
    'Duplicate produced items are not allowed',
    {
      fromPlu: 'sack',
      fromQty: 1,
      receivers: [
        { PLU: 'x1', toQty: 1 },
        { PLU: 'X1', toQty: 2 },
      ],
    },
  ],
])('a conversion: %s', (problem, conversion) => expect(conversionProblem(conversion)).toBe(problem))

test('producing an item uses up its ingredients and empties the cached list, and a slip is taken back', async () => {
  const item = made()
  const { linkTo, linkQty, mainQty } = (await dispatch('getIngredients', item.PLU))[0]!
  const flour = stock().find(({ PLU }) => PLU === linkTo)!
  const [itemBefore, flourBefore] = [item.QTY, flour.QTY]
  // Fills the list so that the last expectation shows it being emptied by the production.
  await dispatch('getAllStock', { Made: true })

  // The second round takes back 360 of the 400, leaving 40. Both rounds compare with the
  // quantities read before the first, so `produced` is the running total and not the quantity just
  // entered.
  for (const [quantity, produced] of [
    [400, 400],
    [-360, 40],
  ] as const) {
    const production = dispatch('produceStockItemDialog', item)
    expect(await confirmDialog('Production', { quantity: null })).toBe('Production Qty is required')
    expect(await confirmDialog('Production', { quantity })).toBeUndefined()
    await production
    // The ingredient falls by `linkQty` for every `mainQty` produced. Both sides are rounded to
    // three decimals, since fractions would otherwise differ in their last digits.
    expect([item.QTY - itemBefore, Number((flourBefore - flour.QTY).toFixed(3))]).toEqual([
      produced,
      Number(((linkQty * produced) / mainQty).toFixed(3)),
    ])
  }
  expect(getters.getStock).toEqual([])
})

test('a classic stock take posts what was counted, once, whatever its reply looks like', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  const lines = await dispatch('getStockByDepartment', { main: 'Bakery', sub: '', sub2: '' })
  // The report's number is taken from whatever reply comes: the demo's own, an object, or a text
  // in single quotes. The apostrophe in "Joe's" means that swapping the quotes would not make that
  // text valid JSON. "Saved" has no number, so no report opens, yet the list is emptied as after
  // the others.
  for (const [reply, report] of [
    [undefined, 'PDFReport/StockTake/1/'],
    [{ id: 12 }, 'PDFReport/StockTake/12/'],
    ["{'id': 13, 'note': 'Joe's'}", 'PDFReport/StockTake/13/'],
    ['Saved', null],
  ] as const) {
    // Without this, the first recorded call would still be that of an earlier round.
    opened.mockClear()
    commit(
      'setStockTakeItems',
      lines.map((line) => ({ ...line, countedQty: 5 })),
    )
    // The 5 given with each line is discarded: lines enter a stock take uncounted. Only the first
    // is then counted, so only that one is posted.
    expect(getters.getStockTakeItems.every(({ countedQty }) => countedQty === '')).toBe(true)
    getters.getStockTakeItems[0]!.countedQty = '7.5'
    if (reply !== undefined) demo.controls.behave({ path: 'stocktake/', reply, times: 1 })
    await dispatch('finalizeStockTake')
    expect(demo.controls.requests('stocktake/').at(-1)!.body).toMatchObject({
      user: 'Chanda',
      items: [{ plu: lines[0]!.PLU, counted: 7.5 }],
    })
    expect(getters.getStockTakeItems).toEqual([])
    if (report) expect(opened.mock.calls[0]![0]).toContain(report)
    else expect(opened).not.toHaveBeenCalled()
  }
  expect(await dispatch('getItemByPLU', lines[0]!.PLU)).toMatchObject({ QTY: 7.5 })
})

test('only numbers are posted as counts: a cleared one keeps its stock, an unreadable one stops the post', async () => {
  commit('setStockTakeItems', await dispatch('getStockByDepartment', { main: '', sub: '', sub2: '' }))
  const lines = getters.getStockTakeItems
  for (const [index, count] of [null, '  ', 0, '12,5'].entries()) lines[index]!.countedQty = count
  await expect(dispatch('finalizeStockTake')).rejects.toThrow(`"12,5" of ${lines[3]!.Description}`)
  expect(demo.controls.requests('stocktake/')).toEqual([])

  lines[3]!.countedQty = '12.5'
  await dispatch('finalizeStockTake')
  expect(demo.controls.requests('stocktake/')[0]!.body).toMatchObject({
    items: [
      { plu: lines[2]!.PLU, counted: 0 },
      { plu: lines[3]!.PLU, counted: 12.5 },
    ],
  })
})

test('a large count goes out in chunks; refused rows are sent again, and a failed request ends the run', async () => {
  const { stockTakeNumber, totalItems } = await dispatch('startStockTakeChunked', { createdBy: 'Chanda', pc: 'Till 1' })
  expect(totalItems).toBe(400)
  const by = { stockTakeNumber, createdBy: 'Chanda', pc: 'Till 1' }
  const counts = inChunks<{ plu: string; countedQty: number }>((lines, chunkId) =>
    dispatch('applyStockTakeChunked', { ...by, chunkId, lines }),
  )
  const known = stock().map(({ PLU }) => ({ plu: PLU, countedQty: 3 }))
  // 400 + 400 + 200 + 1 rows make 1001, sent in chunks of 500, 500 and 1. The unknown item stands
  // alone in the third, which explains the chunk id ending in 3 and the 1000 applied rows.
  const rows = [...known, ...known, ...known.slice(0, 200), { plu: 'GONE', countedQty: 1 }]

  const refused = await counts.send(rows, (chunk) => `st-${stockTakeNumber}-c-${chunk}`)
  expect(refused).toEqual([
    {
      chunkId: `st-${stockTakeNumber}-c-3`,
      plu: 'GONE',
      reason: 'Item not found',
      row: { plu: 'GONE', countedQty: 1 },
    },
  ])
  expect(counts.progress).toMatchObject({
    isRunning: false,
    totalRows: 1001,
    appliedRows: 1000,
    totalChunks: 3,
    processedChunks: 3,
  })
  expect(demo.controls.requests('apply-chunk').map(({ body }) => (body as { lines: [] }).lines.length)).toEqual([
    500, 500, 1,
  ])

  // Gives an existing item the refused code, so that the same row succeeds when sent again.
  stock()[0]!.PLU = 'GONE'
  expect(
    await counts.retry(
      refused.map(({ row }) => row!),
      (chunk) => `retry-${chunk}`,
    ),
  ).toEqual([])
  // A retry adds to the finished run: the applied rows go from 1000 to 1001, while the processed
  // chunks stay at 3.
  expect(counts.progress).toMatchObject({ appliedRows: 1001, processedChunks: 3, failed: [] })
  await dispatch('finalizeStockTakeChunked', by)

  // The closed stock take refuses the first chunk, and the other two are not sent. That makes
  // three requests from the first run, one from the retry and one here. Progress was reset for the
  // new run, hence 0 processed chunks.
  await expect(counts.send(rows, (chunk) => `late-${chunk}`)).rejects.toThrow(`Stock take ${stockTakeNumber} is closed`)
  expect(demo.controls.requests('apply-chunk')).toHaveLength(5)
  expect(counts.progress).toMatchObject({ isRunning: false, totalChunks: 3, processedChunks: 0 })
})

test('rows applied are added up also where the service counts them in text', async () => {
  const counts = inChunks(async () => ({ applied: '1' as unknown as number }))
  // 501 rows make two chunks, each answered with the text "1". Joined as text they would not give
  // the number 2.
  await counts.send(Array(501).fill({ plu: '1' }), String)
  expect(counts.progress.appliedRows).toBe(2)
})

test("an item that is linked to a case costs its share; a refusal is told in the service's words", async () => {
  const [single, box] = stock()
  await dispatch('linkItemsByCase', { parent: box!.PLU, payload: { child: single!.PLU, quantity: 4 } })
  expect(single!.InclCost).toBe(Number((box!.InclCost / 4).toFixed(2)))
  expect(await dispatch('getCaseHeirachyByItem', single!.PLU)).toMatchObject([{ parent: box!.PLU, quantity: 4 }])

  // The text "false" refuses just as the boolean does. The service's message is trimmed, and a
  // blank one is replaced by a general sentence.
  for (const [success, message, told] of [
    [false, ' Not today ', 'Not today'],
    ['false', '  ', 'The item could not be linked to the case. Check both items and try again.'],
  ] as const) {
    demo.controls.behave({ path: 'stock/cases', method: 'post', reply: { success, message }, times: 1 })
    await expect(
      dispatch('linkItemsByCase', { parent: box!.PLU, payload: { child: single!.PLU, quantity: 4 } }),
    ).rejects.toThrow(told)
  }
  // Only the first link had the cost recalculated; a refused one must leave it alone.
  expect(demo.controls.requests('recalculateItemCost')).toHaveLength(1)

  // A reply that says nothing about success is no refusal, so the cost is recalculated here as
  // well.
  demo.controls.behave({ path: 'stock/cases', method: 'post', reply: 'null' })
  await dispatch('linkItemsByCase', { parent: box!.PLU, payload: { child: single!.PLU, quantity: 4 } })
  expect(demo.controls.requests('recalculateItemCost')).toHaveLength(2)

  box!.InclCost = 0
  const cost = single!.InclCost
  await dispatch('linkItemsByCase', { parent: box!.PLU, payload: { child: single!.PLU, quantity: 4 } })
  expect(single!.InclCost, 'linked to a case without a cost').toBe(cost)
})

test('a list that is too long for the browser serves the page and leaves no older one behind', async () => {
  const [row] = await dispatch('getAllStock', { limit: 1 })
  expect(await Storage.getAllStock()).toHaveLength(1)
  // One row more than the 2000 that are kept. The page gets all 2001, while an empty list is
  // stored in place of the single row from the search above.
  commit(
    'setAllStock',
    Array.from({ length: 2001 }, () => row!),
  )
  expect(getters.getStock).toHaveLength(2001)
  // Without a list this restores what is stored. Reading it takes a moment, hence the wait, and
  // the single older row would show up here if it had been left in storage.
  commit('setAllStock')
  await vi.waitFor(() => expect(getters.getStock).toEqual([]))
})
