/*
 * Runs the store's actions for cash-ups, floats, loyalty, analytics and turnover against the demo
 * service. The tests look at what an action returns, what it leaves in the getters or in
 * `Storage`, and which requests the service received. A test that needs another answer sets it for
 * one path with `demo.controls.behave`. Questions and toasts gather in shared arrays, which are
 * emptied before each test so that no test reads another's.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { decodeRecord } from '@/core/values/base64'
import { periods } from '@/core/values/dates'
import { openQuestions } from '@/core/dialogs/questions'
import { Storage } from '@/core/storage/storage'
import { toasts } from '@/core/messages/toasts'
import { useDemo } from '@/testing/demo'
import { employee, workstation } from '@/testing/requestTables'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()
beforeEach(() => {
  // Emptied in place, since an imported binding can't be reassigned and the code under test must
  // keep the same array.
  openQuestions.splice(0)
  toasts.splice(0)
})

describe('cash-ups', () => {
  it('wait until a manager closes them together', async () => {
    commit('setGlobalDateRange', periods.lastDays(7))
    const waiting = await dispatch('searchCashups', {})
    const chosen = waiting.slice(0, 2).map(({ CashupNum }) => CashupNum)
    const group = await dispatch('finalizeCashups', chosen)
    // The lists are compared whole and in order, so a third cash-up that closes, or one of the two
    // that stays, fails here.
    expect((await dispatch('searchCashups', {})).map(({ CashupNum }) => CashupNum)).toEqual(
      waiting.slice(2).map(({ CashupNum }) => CashupNum),
    )
    expect((await dispatch('searchStoreCashups', { user: 'Chanda' }))[0]).toMatchObject({
      group_id: group,
      user: 'Chanda',
    })
  })

  it('are closed once, also where the service would close them again', async () => {
    const [first, second] = await dispatch('searchCashups', {})
    await dispatch('finalizeCashups', [first!.CashupNum])
    // The service would accept a second closing, so the refusal below has to come from the client.
    demo.controls.behave({ path: 'performStoreCashup', reply: 900 })
    await expect(dispatch('finalizeCashups', [second!.CashupNum, first!.CashupNum])).rejects.toThrow(
      `Finalized by somebody else meanwhile: cash-up ${first!.CashupNum}.`,
    )
    // Just the first closing was sent: one closed cash-up in the selection holds back the other
    // one too.
    expect(demo.controls.requests('performStoreCashup').map(({ body }) => body)).toEqual([
      { cashupNumbers: [first!.CashupNum], user: employee, pc: workstation },
    ])
  })

  it('are not closed without an employee', async () => {
    await Storage.setCurrentUser(null)
    await expect(dispatch('finalizeCashups', [4265])).rejects.toMatchObject({ code: 'SALES_WRITE_USER_REQUIRED' })
    // The refusal comes before anything is sent, not as an answer of the service.
    expect(demo.controls.requests('performStoreCashup')).toHaveLength(0)
  })

  it('are asked for the shared period, whatever the filter says', async () => {
    // The cast lets `from` past the type check. The year 2001 must then give way to the shared
    // period in the query.
    await dispatch('searchCashups', { user: 'Joseph', from: '2001-01-01' } as { user: string })
    expect(demo.controls.requests('cashup/')[0]?.query).toEqual({ user: 'Joseph', ...getters.getGlobalDateRange })
  })

  it("tell the service's own words when a report can't be made", async () => {
    await expect(dispatch('printStoreCashup', 1)).rejects.toThrow(/URL not found|no store cash-up/)
    demo.controls.behave({ path: 'store-tender-cash-up', status: 500, reply: { message: 'The report has no tills' } })
    await expect(dispatch('printStoreCashup', 801)).rejects.toThrow('The report has no tills')
  })
})

it('credits a corrected float to who corrected it', async () => {
  const [float] = await dispatch('searchFloat', { pc: 'TILL-3' })
  await dispatch('updateFloat', { id: float!.id, Float: 0 })
  // The update names nobody, yet the float is found under Chanda. The new amount 0 must also
  // survive as a value, not count as missing.
  expect(await dispatch('searchFloat', { assignedBy: 'Chanda' })).toMatchObject([{ id: float!.id, float: 0 }])
})

describe('loyalty', () => {
  it('follows the registration, also when it ends', async () => {
    await dispatch('isLoyaltyActivated')
    expect(getters.getHasLoyalty).toBe(true)
    demo.controls.behave({ path: 'registered', reply: { success: false } })
    await dispatch('isLoyaltyActivated')
    // The flag is kept in the state and in `Storage`, and both have to be cleared.
    expect([getters.getHasLoyalty, await Storage.getHasLoyalty()]).toEqual([false, false])
  })

  it('keeps the attached customer when a card is unknown', async () => {
    await dispatch('checkLoyaltyBarcode', '29000001')
    await dispatch('checkLoyaltyBarcode', '5')
    expect(getters.getLoyaltyDetails.name).toBe('Mwila')
    // The whole list is compared, so the known card must not have raised a toast either.
    expect(toasts.map(({ type, message }) => [type, message])).toEqual([['warning', 'No customer has this card']])
  })

  it('gives no list when the service refuses a search', async () => {
    demo.controls.behave({ path: 'seach', reply: { success: false, message: 'Type more letters' } })
    // A refused search gives undefined, not an empty list, and the service's words go into a
    // question.
    expect(await dispatch('searchLoyaltyCustomers', 'a')).toBeUndefined()
    expect(openQuestions[0]?.question.text).toBe('Type more letters')
  })

  it('asks nobody without a store', async () => {
    await Storage.setCurrentStore(null)
    commit('setLoyaltyDetails', { name: 'Ana' })
    await dispatch('checkLoyaltyBarcode', '29000001')
    // No request at all went out, and the card that finds Mwila elsewhere leaves Ana attached.
    expect([demo.controls.received.length, getters.getLoyaltyDetails.name]).toEqual([0, 'Ana'])
  })
})

it.each([
  ['openBelowMin', 'ReOrderStock', 'mulonga_cairo'],
  ['OpenHome', 'dashboard', ''],
] as const)('%s opens the page %s of the analytics platform', async (action, name, storeDB) => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  await dispatch(action)
  // Page and store travel encoded behind `?auth=`, so the record is decoded before it is compared.
  const [, record] = String(opened.mock.calls[0]![0]).split('?auth=')
  expect(decodeRecord(record!)).toMatchObject({ route: { name }, storeDB })
})

it('draws the turnover of the days asked for', async () => {
  // Just `Date` is faked: timers keep running, so awaited work that depends on them can finish.
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00:00'), toFake: ['Date'] })
  demo.world.restart()
  const days = await dispatch('last7DaysTurnOver')
  vi.useRealTimers()
  expect(demo.controls.requests('getDailyTurnover')[0]?.query).toEqual({ from: '2026-03-03', to: '2026-03-11' })
  // `to` is the day after the last one: 3 March up to, but without, 11 March makes eight days,
  // today and the seven before it.
  expect([days[0]?.day, days.at(-1)?.day, days.length]).toEqual(['2026-03-03', '2026-03-10', 8])
})
