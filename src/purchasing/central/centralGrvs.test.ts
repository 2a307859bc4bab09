import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { loadCentralGrvs } from './centralGrvs'

const demo = useDemo()

test('vouchers come newest first, those without a date last, each under a key of its own', async () => {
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
  expect(new Set(rows.map(({ rowKey }) => rowKey)).size).toBe(4)
})
