/*
 * Runs the transfers of stock between the stores of a group through the real store, against demo
 * services that keep each store's stock and can be told to fail, delay or fake a reply. Lines are
 * gathered in one shared list, which sending turns into a numbered document; the receiving store
 * then accepts or rejects it, and the sender may change, save or delete it. Which store acts
 * depends on the current store in the storage, so tests that need both sides switch it between
 * steps. Several tests empty the shared list themselves before they end.
 */
import { expect, it, vi } from 'vitest'
import { period } from '@/core/values/period'
import type { StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'
import { toasts } from '@/core/messages/toasts'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import type { NewTransferLine, TransferLine } from './transferRecords'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()

it('lists the stores of the group by name, for the transfer screens and the session alike', async () => {
  const stores = await dispatch('getAllStores')
  expect(stores.map(({ StoreName }) => StoreName)).toEqual([
    'Mulonga Fresh Cairo Road',
    'Mulonga Fresh Kabwata',
    'Mulonga Fresh Ndola',
    'Mulonga Head Office',
  ])
  expect(getters.getStores).toEqual(stores)
  // The session's own list may follow after the action has resolved, so it is waited for and not
  // compared at once.
  await vi.waitFor(() => expect(getters.getAllStores).toEqual(stores))
})

it('completes a store that came without its group', async () => {
  // Both fields are taken off, so the action has to look them up; the last expectation shows that
  // they are also written back to the stored store.
  const { Group: _group, mainCustomerID: _main, ...bare } = (await Storage.getCurrentStore())!
  await Storage.setCurrentStore(bare as StoreRecord)
  expect(await dispatch('getAllStores')).toHaveLength(4)
  expect(await Storage.getCurrentStore()).toMatchObject({ Group: 'MULONGA', mainCustomerID: 4100 })
})

it('says what is missing when the group stays unknown', async () => {
  const { Group: _group, ...bare } = (await Storage.getCurrentStore())!
  await Storage.setCurrentStore(bare as StoreRecord)
  // The group is normally completed by this request. With it failing, the action must name the
  // missing group, and not pass on the service's error. Without any store there is nothing to look
  // up, hence the other message.
  demo.controls.behave({ path: 'stores/getByDb', status: 500 })
  await expect(dispatch('getAllStores')).rejects.toThrow('Missing store group. Please select a store and try again.')
  await Storage.setCurrentStore(null)
  await expect(dispatch('getAllStores')).rejects.toThrow(
    'No store is selected. Open Back Office from a store session and try again.',
  )
})

it('falls back to the current store when no list is kept', async () => {
  localStorage.removeItem('preferences.allStores')
  // Committed without a list, and with the kept one removed, the mutation has just the current
  // store to offer, which here is the Cairo one.
  commit('setAllStores')
  await vi.waitFor(() => expect(getters.getStores.map(({ StoreDB }) => StoreDB)).toEqual(['mulonga_cairo']))
})

/**
 * A new line has no index, because the store hands out that key when the line is added. The code
 * doubles as the description to keep the expectations short.
 */
const line = (Plu: string, more: Partial<TransferLine> = {}): NewTransferLine => ({
  Plu,
  Description: Plu,
  cost: 8,
  sendPrice: 10,
  sendQty: 2,
  instructions: [],
  ...more,
})
const option = (CookingNum: number, count: number) => ({
  CookingNum,
  count,
  CookingMsg: `Option ${CookingNum}`,
  Price: 0,
  Qty: 1,
})
const plus = () => getters.getItemsToSend.map(({ Plu }) => Plu)

it('never gives a line the key of another one', () => {
  for (const Plu of ['a', 'b', 'c']) commit('addToItemsToSend', line(Plu))
  // With keys 0, 1 and 2 and the first line removed, a key taken from the length of the list would
  // be 2 for the next line, which c holds already.
  commit('removeFromItemsToSend', getters.getItemsToSend[0]!.index)
  commit('addToItemsToSend', line('d'))
  commit('setCurrentSendingItem', line('e'))
  commit('addToItemsToSend', getters.getCurrentSendingItem!)
  // This copy brings along the index of a line that is still listed, so it must get a new one;
  // otherwise an update or removal by key could hit the wrong line.
  commit('addToItemsToSend', { ...getters.getItemsToSend[0]!, Plu: 'f' })
  expect(plus()).toEqual(['b', 'c', 'd', 'e', 'f'])
  expect(new Set(getters.getItemsToSend.map(({ index }) => index)).size).toBe(5)

  const { index } = getters.getItemsToSend[1]!
  // The key alone finds the line, and the quantity is taken over: the code stays c and the price
  // stays 10, although x and 99 were passed.
  commit('updateItemToSend', { ...line('x', { sendQty: 7.5, sendPrice: 99 }), index })
  expect(getters.getItemsToSend[1]).toMatchObject({ Plu: 'c', sendQty: 7.5, sendPrice: 10 })
  commit('clearItemsToSend')
})

it('takes more of the options from the stock when more of the item is sent', () => {
  commit('addToItemsToSend', line('a', { sendQty: 3, instructions: [{ ...option(5, 1), Qty: 6 }] }))
  // An option Qty of 6 for 3 items means 2 for each, so 5 items need 10. The count says how often
  // the option was chosen and stays 1.
  commit('updateItemToSend', { ...getters.getItemsToSend[0]!, sendQty: 5 })
  expect(getters.getItemsToSend[0]).toMatchObject({ sendQty: 5, instructions: [{ Qty: 10, count: 1 }] })
  // It was thought not to be loaded, and is found after all.
  for (const sendQty of [0, 4]) commit('updateItemToSend', { ...getters.getItemsToSend[0]!, sendQty })
  // At a quantity of 0 the share per item can't be worked out from the line's current figures any
  // more. The 8 shows that the 2 per item outlived the 0: 4 times 2.
  expect(getters.getItemsToSend[0]).toMatchObject({ sendQty: 4, instructions: [{ Qty: 8 }] })
  commit('clearItemsToSend')
})

it('merges the preparation options of a line that comes back from their choice', () => {
  commit('addToItemsToSend', line('a', { instructions: [option(5, 2), option(7, 1)] }))
  commit('addToItemsToSend', line('b'))
  commit('setCurrentSendingItem', getters.getItemsToSend[0]!)
  // The line returns with just the newly chosen option. Option 5 adds up to 2 + 1 = 3, while
  // option 7, not chosen again, keeps its 1. The line itself moves to the end of the list, behind
  // b.
  commit('addToItemsToSend', { ...getters.getCurrentSendingItem!, instructions: [option(5, 1)], onlyInstruction: true })
  expect(plus()).toEqual(['b', 'a'])
  expect(getters.getItemsToSend[1]!.instructions).toMatchObject([
    { CookingNum: 5, count: 3 },
    { CookingNum: 7, count: 1 },
  ])
  commit('clearItemsToSend')
})

const incoming = { proccessed: false, Archived: false, OrderBy: ['DateTime desc'] }

/** Works in another store of the group, as its manager does there. */
async function enter(db: string) {
  // Changes the current store in the storage and nothing else; the actions that follow then work
  // for that store.
  await Storage.setCurrentStore(demo.world.storeOf(db).info as StoreRecord)
}

it('sends no line for which no goods leave', async () => {
  for (const sendQty of [2, 0]) commit('addToItemsToSend', line('6001000000377', { sendQty }))
  await dispatch('transferStock', { storeID: 4103 })
  // An array inside toMatchObject must have the same length, so a second line with a quantity of 0
  // would fail this.
  expect(demo.controls.requests('inititateTransfer').at(-1)!.body).toMatchObject({ items: [{ sendQty: 2 }] })
})

it('moves stock to the other store when the transfer is accepted there', async () => {
  const [cairo, ndola] = ['mulonga_cairo', 'mulonga_ndola'].map((db) => demo.world.storeOf(db).stock)
  const [found] = await dispatch('getStockInBothStores', { storeID: 4103, Description: 'rice' })
  const { Plu, fromQty, ...item } = found!
  // Read before anything is sent, as the basis for the check that acceptance adds exactly 3.
  const atNdola = ndola!.find(Plu)!.QTY
  commit('addToItemsToSend', { ...item, Plu, sendPrice: item.fromPrice, sendQty: 3, instructions: [] })

  // A failed sending must leave the lines in the list, since the second attempt below sends them
  // without adding them again.
  demo.controls.behave({ path: 'inititateTransfer', status: 500, times: 1 })
  await expect(dispatch('transferStock', { storeID: 4103 })).rejects.toThrow()
  expect(plus()).toEqual([Plu])

  const documentNumber = await dispatch('transferStock', { storeID: 4103 })
  expect(plus()).toEqual([])
  // The sender's stock falls on sending already, before the other store has accepted anything.
  expect(cairo!.find(Plu)!.QTY).toBeCloseTo(fromQty - 3)
  expect(await dispatch('getNotReceived')).toContainEqual(
    expect.objectContaining({ DocumentNumber: documentNumber, storeID: 4103 }),
  )

  await enter('mulonga_ndola')
  expect(await dispatch('getIncomingTransfers', { ...incoming, from: 4101 })).toContainEqual(
    expect.objectContaining({ DocumentNumber: documentNumber, from: 4101 }),
  )
  expect(await dispatch('getTransferByDocument', { documentNumber, senderID: 4101 })).toMatchObject([{ Plu, Qty: 3 }])
  // Acceptance returns what is needed to find the voucher of the received goods, which is passed
  // on as it is.
  const voucher = await dispatch('acceptTransferByDocumentNumber', { documentNumber, senderID: 4101 })
  expect(await dispatch('getGrvByNumber', voucher)).toMatchObject({ items: [{ PLU: Plu, qty: 3 }] })
  expect(ndola!.find(Plu)!.QTY).toBeCloseTo(atNdola + 3)

  await expect(dispatch('acceptTransferByDocumentNumber', { documentNumber, senderID: 4101 })).rejects.toThrow(
    `Transfer ${documentNumber} has been accepted or rejected already.`,
  )
  // Each store numbers its own transfers: the same number may be on its way from another one.
  expect(demo.controls.requests('franchise_stockpending').at(-1)!.body).toMatchObject({ from: 4101 })
  // Accepted at the same moment by two people, it is the service that refuses the second.
  demo.controls.behave({ path: 'franchise_stockpending', reply: [{ DocumentNumber: documentNumber }] })
  await expect(dispatch('acceptTransferByDocumentNumber', { documentNumber, senderID: 4101 })).rejects.toThrow(
    `Transfer ${documentNumber} was accepted already`,
  )
  // The acceptance that was booked and the one that the service refused must not share a localid.
  const ids = demo.controls.requests('acceptTransfer').map(({ body }) => (body as { localid: string }).localid)
  expect(new Set(ids).size).toBe(2)
})

it('books a transfer only as its receiver has seen it, whatever the order of its lines', async () => {
  await enter('mulonga_cairo')
  const transfer = { documentNumber: 709, senderID: 4102 }
  const lines = await dispatch('getTransferByDocument', transfer)
  const [waiting] = await dispatch('getIncomingTransfers', { ...incoming, DocumentNumber: '709' })
  // Accepts with what the receiver saw, lines and total, unless the caller replaces one of them to
  // imitate a change by the sender.
  const accept = (shown: object) =>
    dispatch('acceptTransferByDocumentNumber', { ...transfer, lines, total: waiting!.Total, ...shown })
  const changed = 'The sender has changed this transfer.'

  // Other goods may come to the same total, and other options only change the total.
  await expect(accept({ lines: lines.map((line) => ({ ...line, Plu: `${line.Plu}0` })) })).rejects.toThrow(changed)
  await expect(accept({ total: waiting!.Total + 1 })).rejects.toThrow(changed)
  demo.controls.behave({ path: 'transferLine', status: 503, times: 1 })
  await expect(accept({}), 'no answer is not "unchanged"').rejects.toThrow('unavailable')
  // None of the three attempts above may have got as far as the service: the comparison comes
  // before the booking.
  expect(demo.controls.requests('acceptTransfer')).toEqual([])

  // The same lines in reverse still count as unchanged. toReversed makes a copy, so the next call
  // compares in the original order.
  await accept({ lines: lines.toReversed() })
  // Its lines can't be read any more.
  await expect(accept({})).rejects.toThrow('Transfer 709 has been accepted or rejected already.')
  const [booked, ...others] = demo.controls.requests('acceptTransfer')
  // No second request may exist, because the repeated acceptance is refused before it is sent.
  expect([Object.keys(booked!.body as object), others]).toEqual([expect.not.arrayContaining(['lines', 'total']), []])
})

it('holds the lines of one stored transfer: the one that was asked for last', async () => {
  const path = 'getItemsByDocumentNumberFromSender'
  demo.controls.behave({ path, reply: [{ Plu: 'new', onlyInstruction: true }] })
  demo.controls.behave({ path, reply: [{ Plu: 'late' }], delay: 80, times: 1 })
  const late = dispatch('getItemsByDocumentNumber', 1)
  // Document 2 may be asked for only once the first request is out, or the delayed reply could go
  // to the wrong document.
  await vi.waitFor(() => expect(demo.controls.requests(path)).toHaveLength(1), { interval: 5 })
  await dispatch('getItemsByDocumentNumber', 2)
  // Loading the same document twice must replace the lines, not append them: one line with index 0
  // is expected below.
  await dispatch('getItemsByDocumentNumber', 2)
  await late
  expect(getters.getItemsToSend).toMatchObject([{ Plu: 'new', index: 0, onlyInstruction: true }])
  expect(getters.getLoadedTransferNumber).toBe(2)

  const left = dispatch('getItemsByDocumentNumber', 3)
  // Clearing while document 3 is still loading makes its reply outdated, so neither its lines nor
  // its number may appear afterwards.
  commit('clearItemsToSend')
  await left
  expect([getters.getItemsToSend, getters.getLoadedTransferNumber]).toEqual([[], null])
})

it('lets one person at a time change a transfer that is on its way', async () => {
  const [sent] = await dispatch('getNotReceived')
  await dispatch('setTransferEditing', sent!.id)
  // The second claim fails even within the same session, until clearTransferEditing releases the
  // transfer. The error is caught here to compare its text.
  const refusal = await dispatch('setTransferEditing', sent!.id).catch((error: Error) => error.message)
  expect(refusal).toBe(`Somebody else is changing transfer ${sent!.id}`)
  // The refusal reaches the caller as an error alone; a message shown as well would tell the user
  // twice.
  expect(toasts.map(({ message }) => message)).not.toContain(refusal)

  await dispatch('getItemsByDocumentNumber', sent!.DocumentNumber)
  const items = getters.getItemsToSend.map((item) => ({ ...item, sendQty: 1 }))
  await dispatch('updateSentTransfer', {
    stockSentId: sent!.id,
    storeID: sent!.storeID,
    saleNum: sent!.DocumentNumber,
    items,
    total: 1,
  })
  await dispatch('clearTransferEditing', sent!.id)
  expect(getters.getItemsToSend).toEqual([])
  expect(demo.controls.requests('updateSentTransfer')[0]!.body).toMatchObject({
    saleNum: sent!.DocumentNumber,
    total: 1,
  })
})

it('brings a refused transfer back to its sender, who sends it again or deletes it', async () => {
  await enter('mulonga_ndola')
  const [row] = await dispatch('getIncomingTransfers', { ...incoming, from: 4101 })
  const transfer = { documentNumber: row!.DocumentNumber, senderID: 4101 }
  // The reason given here is what the sender later reads as the Status of the rejected transfer.
  await dispatch('rejectTransferByDocumentNumber', { ...transfer, reason: 'Short date' })

  await enter('mulonga_cairo')
  const filters = {
    Deleted: false,
    Processed: false,
    Rejected: true,
    OrderBy: ['DateTime desc'],
    Sale: String(row!.DocumentNumber),
  }
  const [rejected] = await dispatch('getRejectedTransfers', filters)
  expect(rejected).toMatchObject({ Sale: row!.DocumentNumber, ToStore: 4103, Status: 'Short date' })

  await dispatch('markTransferAsEdited', rejected!.id)
  // Saving below names the store, the number and a description but no lines, so the lines are
  // loaded into the shared list first.
  await dispatch('getItemsByDocumentNumber', rejected!.Sale)
  await dispatch('saveStockTransfer', { storeID: 4103, saleNum: rejected!.Sale, description: 'For Friday' })
  // Saved transfers are looked up within the chosen period, so it is opened wide enough not to
  // hide the one just saved. The lower-case search text must still find "For Friday".
  period.range = { from: '2000-01-01', to: '2100-01-01' }
  expect(await dispatch('getSavedTransfers', { id: 4103, Description: 'friday' })).toMatchObject([
    { SaleNum: rejected!.Sale },
  ])
  await dispatch('deleteTransfer', rejected!.Sale)
  expect(await dispatch('getSavedTransfers', { id: 4103, Description: 'friday' })).toEqual([])
})

it('keeps the groups of stores, and none without a franchise', async () => {
  // The name holds spaces, an ampersand and a slash on purpose: the members are looked up by it
  // below, so it must arrive at the service intact.
  await dispatch('createFranchiseGroup', {
    franchise_group_name: 'Sales & Stock / North',
    send_at: 'Cost',
    main_group: false,
    price_control: false,
    invoice: true,
  })
  const group = (await dispatch('getStoreGroups')).find(({ franchise_group_name }) =>
    franchise_group_name.startsWith('Sales'),
  )!
  const [free] = await dispatch('getUngroupedStores')
  await dispatch('addStoreToFranchiseGroup', { store_id: free!.store_id, group_id: group.id, debtor_code: '1001' })
  const [member] = await dispatch('getStoresByGroup', group.franchise_group_name)
  expect(member).toMatchObject({ StoreName: free!.StoreName, debtor_code: '1001' })
  // A member is removed by the id of its membership, not by the store_id that it was added with.
  // Afterwards the store is listed as ungrouped exactly as before.
  await dispatch('removeStoreFromFranchiseGroup', member!.id)
  expect(await dispatch('getUngroupedStores')).toContainEqual(free)

  await dispatch('updateStoreGroup', asCurrent({ ...group, send_at: 'Price_2' }))
  // The audit entry isn't awaited by the update itself, so it may arrive a little later.
  await vi.waitFor(() => expect(demo.controls.requests('auditFranchiseSettings')).toHaveLength(1))
  await Storage.setCurrentStore({ ...(await Storage.getCurrentStore())!, Group: undefined })
  await expect(dispatch('getStoreGroups')).rejects.toThrow('Missing store group. Please select a store.')
})
