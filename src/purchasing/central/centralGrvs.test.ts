/*
 * Runs `loadCentralGrvs` and `fitsSearch` against scripted replies of the demo: one supplier whose
 * name the rows must take over, and a few vouchers with mixed field names and value types. The
 * order of the cases' results is that of the rows, so the search cases check the sorting too.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { fitsSearch, loadCentralGrvs } from './centralGrvs'

const demo = useDemo()

test('vouchers come newest first, those without a date last, each under a key of its own', async () => {
  // "soon" gives no time, so vouchers 1 and 4 tie at 0 and the stable sort leaves them in the
  // reply's order.
  const reply = [
    { GrvNum: 1, Date: 'soon', processed: '1' },
    { GrvNum: 2, created: '2026-03-01 08:00:00', processed: 1 },
    { GrvNum: 2, processedDate: '2026-03-02', processed: true, storeDB: 'mulonga_ndola' },
    { GrvNum: 4 },
  ]
  demo.controls.behave({ path: /creditor\/\w+\/search/, reply: [{ SuppCode: 'S1', Name: 'Mill' }] })
  demo.controls.behave({ path: 'grvs', reply })
  const { rows } = await loadCentralGrvs()
  expect(rows).toMatchObject([
    { storeDB: 'mulonga_ndola', isProcessed: true, supplierName: 'Mill' },
    { GrvNum: 2, isProcessed: true },
    { GrvNum: 1, isProcessed: true },
    { GrvNum: 4, isProcessed: false },
  ])
  // The place in the list keeps the two vouchers numbered 2 apart: S1-2-1 and S1-2-2.
  expect(new Set(rows.map(({ rowKey }) => rowKey)).size).toBe(4)
})

test.each([
  ['  mutinta ', [4366, 4292]],
  ['choma mutinta', [4366, 4292]],
  ['dairy inv 96303', [4366]],
  ['21,777.36', [4366]],
  ['K 21777', [4366]],
  ['9429.30', [4320]],
  ['', [4366, 4320, 4292]],
  ['zambezi', []],
])('"%s" finds the vouchers that somebody who asks means', async (search, found) => {
  // The total "9429.3" is searched as 9429.30 too.
  const reply = [
    { GrvNum: 4366, InvNum: 'INV96303', Date: '2026-12-16', User: 'Mutinta', Amount: 21777.36 },
    { GrvNum: 4320, InvNum: 'INV13505', Date: '2026-11-25', User: 'Chanda', Total: '9429.3' },
    { GrvNum: 4292, Date: '2026-11-11', user: 'MUTINTA' },
  ]
  demo.controls.behave({ path: /creditor\/\w+\/search/, reply: [{ SuppCode: 'S9', Name: 'Choma Dairy', Symbol: 'K' }] })
  demo.controls.behave({ path: 'grvs', reply })
  const { rows } = await loadCentralGrvs()
  expect(rows.filter((row) => fitsSearch(row, search)).map(({ GrvNum }) => GrvNum)).toEqual(found)
})
