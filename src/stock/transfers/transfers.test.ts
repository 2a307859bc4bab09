/*
 * Tests transfers from the single line to the edit lock, against a demo service and the real
 * store. `demo.controls.behave` scripts an answer as late, refused or lost, and
 * `demo.controls.requests` tells what was asked, so many tests check the requests made as well as
 * the result. The working list and the item being prepared are shared state, which is emptied
 * before each test. Within a test the order of steps matters, above all for the lock, where each
 * step depends on what the one before left held.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { columnsOf, toCsv } from '@/core/kit/list/exports'
import { toasts } from '@/core/messages/toasts'
import type { StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'
import { stopWaiting } from '@/core/navigation/waiting/holding'
import { router } from '@/core/navigation/router'
import type { NewTransferLine, PreparationOption } from '@/store/stockWork/transferRecords'
import { commit, dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { holdLines, openDraft, sendDraft, takeNews } from './draft'
import { releaseEditLock, takeEditLock } from './editLock'
import { storeName, useGroupStores } from './groupStores'
import { itemColumns, lineTotal, transferTotal } from './lines'
import { attachOptions, isTicked, shownOptions, takeSendingItem } from './options/options'
import { newLine } from './sending/newLine'
import { sendingDoubts } from './sendingDoubts'

const demo = useDemo()
/**
 * Worth 20 as it stands, 2 at 10 each. It has no `QTY`, so its stock counts as unread unless a
 * test gives one.
 */
const line = (Plu: string, more: Partial<NewTransferLine> = {}): NewTransferLine => ({
  Plu,
  Description: Plu,
  cost: 8,
  sendPrice: 10,
  sendQty: 2,
  ...more,
})
/**
 * The number is the length of the message, so Chips and Salad share 5 while Relish has 6.
 */
const option = (CookingMsg: string, more: Partial<PreparationOption> = {}): PreparationOption => ({
  CookingNum: CookingMsg.length,
  CookingMsg,
  Wait: false,
  Qty: 0,
  Price: 0,
  count: 1,
  ...more,
})
const group = (messages: PreparationOption[], confirm = false) => ({ name: 'Sides', confirm, messages })

beforeEach(() => {
  commit('clearItemsToSend')
  commit('clearSendingItem')
  commit('setCurrentStore', demo.world.storeOf(undefined).info as StoreRecord)
})

it('prices an option by its portions, on its line and in the total', () => {
  // 2 × 10 for the steak and 3 portions × 1.5 for the chips make 24.5. The option's own `Qty` of 2
  // doesn't enter the price.
  const steak = line('a', { instructions: [option('Chips', { Qty: 2, count: 3, Price: 1.5 })] })
  expect([lineTotal(steak), transferTotal([steak])]).toEqual([24.5, 24.5])
  // A price that is a text counts as a number: 3 × 0.1 is 0.3, and 24.5 more make 24.8.
  expect(transferTotal([line('b', { sendPrice: '0.1' as never, sendQty: 3 }), steak])).toBe(24.8)
  // The 4.5 for the chips goes too, not only the price of the steak.
  expect(lineTotal({ ...steak, sendQty: 0 }), 'nothing of it is sent').toBe(0)
})

it('shows a price that arrives as a text with its thousands parted', () => {
  const [, , priceAndQuantity] = itemColumns<NewTransferLine>(({ sendPrice, sendQty }) => ({
    price: sendPrice,
    quantity: sendQty,
  }))
  // The comma must not end the number at 1. It is shown without the closing zero, and with the
  // store's currency in front.
  expect(priceAndQuantity!.text!(line('a', { sendPrice: '1,000.50' as never }))).toBe('K 1,000.5 each X 2')
})

describe('a new line', () => {
  const item = { Plu: '6001000000377', Description: 'Matches', cost: 72, price: 7.5, sendQty: 2 }
  const dollars = 2
  // Counts the reads of this one item, which shows whether `newLine` needed the service to
  // complete the line.
  const recordsRead = () => demo.controls.requests('stock/mulonga_cairo/6001000000377').length

  it("takes its price in the store's currency, and what the list has of it already", async () => {
    await dispatch('requireCurrencies')
    // 7.5 at the demo's rate of 26.4 is 198. The cost stays at 72, as only the price is converted.
    expect(await newLine({ ...item, currency: dollars, QTY: 68 })).toMatchObject({ sendPrice: 198, QTY: 68, cost: 72 })
    // Currency 1 is the store's own, so the price passes unchanged.
    expect(await newLine({ ...item, currency: 1, QTY: 68 })).toMatchObject({ sendPrice: 7.5 })
    // With both the currency and the stock given there is nothing left to look up.
    expect(recordsRead()).toBe(0)
  })

  it('reads the item where the list leaves out its currency or its stock', async () => {
    await dispatch('requireCurrencies')
    // The stored record now answers with both facts that `item` lacks.
    Object.assign(demo.world.storeOf(undefined).stock.find(item.Plu)!, { currency: dollars, QTY: 40 })
    expect(await newLine(item)).toMatchObject({ sendPrice: 198, QTY: 40 })
    // One read serves the currency and the stock together.
    expect(recordsRead()).toBe(1)
    demo.controls.behave({ path: `stock/mulonga_cairo/${item.Plu}`, status: 503 })
    // The currency is known here, so the failed read costs only the stock, and the line is still
    // made.
    expect(await newLine({ ...item, currency: dollars }), 'the stock only serves a question').toMatchObject({
      sendPrice: 198,
    })
    // Here the currency is what is missing. Without it the price can't be told, so the failure
    // must reach the caller, although the stock is known.
    await expect(newLine({ ...item, QTY: 40 }), 'K 7.5 is not $ 7.5').rejects.toThrow()
  })
})

// The cases follow `exceedsStock`. 1200 against 68 is over the stock and above 10, so it is asked
// about; 10 against 4 is not above 10, and 48 against 0 has no stock to compare with. A proposed
// quantity is asked about as soon as it exceeds the stock, even 6 against 0. Stock that is unread
// counts as endless.
it.each([
  ['1200 typed for 12', { sendQty: 1200, QTY: 68 }, true],
  ['all there is', { sendQty: 68, QTY: 68 }, false],
  ['a few more than the books know of', { sendQty: 10, QTY: 4 }, false],
  ['a delivery that is sent on before it was booked in', { sendQty: 48, QTY: 0 }, false],
  ['what the other store is short of, and this one too', { sendQty: 6, ideaQty: 6, QTY: 0 }, true],
  ['what the other store is short of, as far as there is any', { sendQty: 24, ideaQty: 24, QTY: 30 }, false],
  ['a short item that was never loaded', { sendQty: 0, ideaQty: 24, QTY: 0 }, false],
  ['an item whose stock nobody has read', { sendQty: 1200 }, false],
])('asks about a quantity that is a slip: %s', async (_what, quantity, isAsked) => {
  commit('addToItemsToSend', line('a', quantity))
  // A draft without a number is also searched for an earlier sending, so an empty list shows that
  // neither doubt arose. `flatMap` drops the undefined ones.
  const titles = (await sendingDoubts({ storeID: 4102 })).flatMap((doubt) => doubt?.title ?? [])
  expect(titles).toEqual(isAsked ? ['Send more than there is?'] : [])
})

it('exports the date of a rejected transfer, also when the first row has none', () => {
  // The first row below has the date without the time and gives an empty cell. The column must
  // still be known as a date from the second row, where single digits are padded: 9:7:2 becomes
  // 09:07:02.
  const DateTime = { date: { year: 2024, month: 3, day: 5 }, time: { hour: 9, minute: 7, second: 2 } }
  const rows = [
    { Sale: 1, DateTime: { date: DateTime.date } },
    { Sale: 2, DateTime },
  ]
  expect(toCsv(rows, columnsOf(rows))).toBe('\uFEFFSale,DateTime\r\n1,\r\n2,2024-03-05 09:07:02')
})

describe('preparation options', () => {
  it('shows plain options by name, then those with portions, and never the end mark', () => {
    // Sausage goes in with a count of 0 and comes out with 1. The end mark is known by its text,
    // also with something in front of it.
    const messages = [
      option('Sausage', { Wait: true, count: 0 }),
      option('Salad'),
      option('x ***DONE***'),
      option('Chips'),
    ]
    expect(shownOptions(group(messages)).map(({ CookingMsg, count }) => `${count} ${CookingMsg}`)).toEqual([
      '1 Chips',
      '1 Salad',
      '1 Sausage',
    ])
  })

  // Ticks come from `confirm` or from an option with `Wait`. The end mark doesn't count, so its
  // `Wait` leaves the group one of taps.
  it.each([
    [group([option('Chips')]), false],
    [group([option('Chips')], true), true],
    [group([option('Chips'), option('Sausage', { Wait: true })]), true],
    [group([option('Chips'), option('***DONE***', { Wait: true })]), false],
  ])('tells a group of ticks from one of taps', (asked, ticks) => expect(isTicked(asked)).toBe(ticks))

  it('multiplies the quantity once, however often a group is passed', () => {
    commit('setCurrentSendingItem', line('a', { sendQty: 3 }))
    const [chips, relish] = [option('Chips', { Qty: 2, Price: 1.499 }), option('Relish')]
    // Passes the chips twice with the relish between, reading the item anew each time as a user
    // going back and forth would.
    for (const chosen of [[chips], [relish], [chips]]) attachOptions(getters.getCurrentSendingItem!, chosen)
    // Chips: 2 × 3 sent is 6, and the second pass raises only the count to 2. Relish has a `Qty`
    // of 0, which counts as 1 and gives 3. The price of 1.499 is rounded to 1.5.
    expect(getters.getItemsToSend).toMatchObject([
      {
        instructions: [
          { CookingMsg: 'Chips', Qty: 6, count: 2, Price: 1.5 },
          { CookingMsg: 'Relish', Qty: 3, count: 1 },
        ],
      },
    ])
  })

  it("doesn't let an item kept over a reload take the place of another line", async () => {
    commit('addToItemsToSend', line('other'))
    // The kept item carries the index of the line `other`, as if it had been that line before the
    // reload.
    await Storage.setSendingItem(line('a', { index: getters.getItemsToSend[0]!.index }))
    // Another item was kept than the one asked for, so nothing is taken.
    expect(await takeSendingItem('b')).toBeNull()
    attachOptions((await takeSendingItem('a'))!, [])
    // Had the old index been trusted, `a` would stand in the place of `other`.
    expect(getters.getItemsToSend.map(({ Plu }) => Plu)).toEqual(['other', 'a'])
  })
})

describe('the working list', () => {
  const saved = { storeID: 4102, documentNumber: 700 }

  it("is loaded once, and never becomes another transfer's", async () => {
    await holdLines(saved)
    const stored = getters.getItemsToSend.length
    commit('addToItemsToSend', line('a'))
    // The same transfer with its ids as texts, as an address gives them. The added line survives,
    // so nothing was loaded again.
    await holdLines({ storeID: '4102', documentNumber: '700' })
    expect(getters.getItemsToSend).toHaveLength(stored + 1)

    // Without a number this is a new transfer to the same store, and it must not start with the
    // stored one's lines.
    await holdLines({ storeID: 4102 })
    expect(getters.getItemsToSend).toEqual([])
    commit('addToItemsToSend', line('a'))
    // Neither transfer has a number now, so the store alone tells them apart.
    await holdLines({ storeID: 4103 })
    expect(getters.getItemsToSend).toEqual([])
  })

  it('asks about a slip in a stored line as in a new one, and not about goods that have left already', async () => {
    const matches = '6001000000377'
    const titles = async () => (await sendingDoubts(saved)).flatMap((doubt) => doubt?.title ?? [])
    const itemsRead = () => demo.controls.requests(`stock/mulonga_cairo/`).map(({ path }) => path.split('/').at(-1))
    // Neither line tells its stock. 1200 could be a slip, while 2 is not above 10 and was not
    // proposed, so no stock would make it one.
    const reply = [line(matches, { sendQty: 1200 }), line('6001000000001', { sendQty: 2 })]
    demo.controls.behave({ path: 'getItemsByDocumentNumberFromSender', reply })
    await holdLines({ ...saved, source: 'sent' })
    // The stock of a sent transfer is not read, so even 1200 raises no question.
    expect(await titles()).toEqual([])
    expect(itemsRead()).toEqual([])

    // Emptied so that the same lines come in anew, this time as a transfer yet to be sent.
    commit('clearItemsToSend')
    await holdLines(saved)
    expect(await titles()).toEqual(['Send more than there is?'])
    expect(itemsRead(), 'nothing is read for a quantity that is never asked about').toEqual([matches])
  })

  it('keeps its lines where the service has none any more', async () => {
    await holdLines(saved)
    demo.controls.behave({ path: 'getItemsByDocumentNumberFromSender', reply: [] })
    // An empty answer is refused instead of taken over, so the 4 lines loaded before stay.
    await expect(takeNews(saved)).rejects.toThrow('Transfer 700 has no lines any more')
    expect(getters.getItemsToSend).toHaveLength(4)
  })

  it("isn't filled again from the address of a transfer that was sent", async () => {
    await holdLines(saved)
    await sendDraft(saved)
    // Keeps `openDraft` from really changing the page.
    vi.spyOn(router, 'push').mockResolvedValue(undefined)
    const refusal = 'Transfer 700 has been sent already.'
    await expect(holdLines(saved)).rejects.toThrow(refusal)
    // Opening it as a sent transfer must not lift the refusal for the stored one.
    await openDraft({ ...saved, source: 'sent', stockSentId: 700 })
    await expect(holdLines(saved), 'also once the sent one was edited').rejects.toThrow(refusal)
    // Opened without `source: 'sent'` it is a transfer to be sent once more, and its lines may be
    // loaded again.
    await openDraft(saved)
    await expect(holdLines(saved), 'but a rejected one can be sent again').resolves.toBeUndefined()
  })
})

describe('the edit lock', () => {
  // The address ends in true for a take and false for a release, so the list reads as the sequence
  // of both.
  const asked = () => demo.controls.requests('setEditing').map(({ path }) => path.split('/').at(-1))

  // What goes out while a page ends is sent by the browser itself.
  beforeEach(() => {
    // Hands these requests to the demo service, so that they show up in `asked()` too.
    vi.spyOn(window, 'fetch').mockImplementation(async (address, init) => demo.app.fetch(new Request(address, init)))
  })

  it('is asked for once, and released only after it was granted', async () => {
    demo.controls.behave({ path: '701/true', delay: 30 })
    // The late answer makes the calls overlap. 701 and '701' are one lock, the releases wait for
    // the grant, and the second one finds nothing to release.
    await Promise.all([takeEditLock(701), takeEditLock('701'), releaseEditLock(701), releaseEditLock(701)])
    expect(asked()).toEqual(['true', 'false'])
  })

  it("is never released when it is somebody else's", async () => {
    demo.controls.behave({ path: '701/true', status: 409 })
    await expect(takeEditLock(701)).rejects.toThrow()
    await releaseEditLock(701)
    expect(asked()).toEqual(['true'])
  })

  it('stays ours when its release was refused', async () => {
    demo.controls.behave({ path: '701/false', status: 500, times: 1 })
    // The first release fails, so the lock is still held and the second take asks for nothing.
    // Only the last step sends a request again.
    for (const step of [takeEditLock, releaseEditLock, takeEditLock, releaseEditLock]) await step(701)
    expect(asked()).toEqual(['true', 'false', 'false'])
  })

  it('is released once more when the answer to that was lost', async () => {
    demo.controls.behave({ path: '701/false', breaks: true, times: 1 })
    // After a lost answer nobody knows whether the lock is free. The second take therefore
    // releases first and then asks anew, which puts two false in a row.
    for (const step of [takeEditLock, releaseEditLock, takeEditLock, releaseEditLock]) await step(701)
    expect(asked()).toEqual(['true', 'false', 'false', 'true', 'false'])
  })

  it('is given back when its answer is lost, or comes after the user has stopped waiting', async () => {
    demo.controls.behave({ path: '701/true', breaks: true, times: 1 })
    await expect(takeEditLock(701)).rejects.toThrow()
    // The release follows by itself, without a call from here, and so has to be waited for.
    await vi.waitFor(() => expect(asked()).toEqual(['true', 'false']))

    demo.controls.behave({ path: '701/true', delay: 100, times: 1 })
    const taken = takeEditLock(701)
    // The third request is the new take, still unanswered when the user stops waiting.
    await vi.waitFor(() => expect(asked()).toHaveLength(3), { interval: 5 })
    stopWaiting()
    await expect(taken).rejects.toThrow('you stopped waiting')
    expect(asked()).toHaveLength(3)
    await takeEditLock(701)
    // The take that came too late is given back before the lock is asked for again.
    expect(asked().slice(3)).toEqual(['false', 'true'])
    // The next test uses the same transfer and must find its lock free.
    await releaseEditLock(701)
  })

  it('is given up by a page that closes before it was granted', async () => {
    demo.controls.behave({ path: '701/true', delay: 100, times: 1 })
    const taken = takeEditLock(701)
    await vi.waitFor(() => expect(asked()).toHaveLength(1), { interval: 5 })
    // The page goes while the take is still unanswered, so the release can't wait for the grant.
    window.dispatchEvent(new Event('pagehide'))
    await taken
    expect(asked()).toEqual(['true', 'false'])
  })
})

it('loads the group once for stores that it misses, and says when one stays unknown', async () => {
  // Leaves only the current store known, so both 4102 and 12 are missing.
  commit('setAllStores', [getters.getCurrentStore!])
  const { withStoreNames, printRecord } = useGroupStores()
  withStoreNames(['4102', 12], (id) => id)
  // 4102 gets its name from the group. 12 isn't in it either, and its id stands in for the name.
  await vi.waitFor(() => expect(['4102', 12].map(storeName)).toEqual(['Mulonga Fresh Kabwata', '12']))
  await printRecord(701, 12)
  expect(toasts.at(-1)?.message).toBe('Store not found. Cannot generate transfer record.')
  // Two missing stores and a record for one that stays unknown still cost a single request.
  expect(demo.controls.requests('getByGroup')).toHaveLength(1)
})
