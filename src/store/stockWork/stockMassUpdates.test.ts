/*
 * Changes four codes against the demo services and stops while the second request hangs, to show
 * that the results tell saved, uncertain and unsent codes apart.
 */
import { expect, test, vi } from 'vitest'
import { hold, stopWaiting } from '@/core/navigation/waiting/holding'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'

const demo = useDemo()

test('changes of codes end when the user stops waiting, and each says how far it came', async () => {
  const codes = demo.world
    .storeOf(undefined)
    .stock.rows.slice(0, 4)
    .map(({ PLU }) => PLU)
  const sent = () => demo.controls.requests('updatePLU').length
  demo.controls.behave({ path: 'updatePLU', delay: 60_000 })
  // This later rule answers the first request at once; the earlier one then holds the second for a
  // minute, so exactly two are out when the waiting stops.
  demo.controls.behave({ path: 'updatePLU', delay: 0, times: 1 })
  const changing = hold(() =>
    dispatch(
      'massUpdateStockCodes',
      codes.map((oldPLU, index) => ({ oldPLU, newPLU: `NEW${index}` })),
    ),
  )
  await vi.waitFor(() => expect(sent()).toBe(2))
  stopWaiting()
  expect((await changing).map(({ error }) => error)).toEqual([
    null,
    expect.stringContaining('may have been saved'),
    ...Array(2).fill('This was not sent, because you stopped waiting.'),
  ])
  expect(sent()).toBe(2)
})
