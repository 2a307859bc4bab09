/*
 * Uploads small count workbooks through the app's own request and checks the outcome in the demo
 * store. Figures held as text must end up as the quantity on hand, and a bad figure or a missing
 * code must be refused with its reason.
 */
import { expect, it } from 'vitest'
import writeExcelFile from 'write-excel-file/node'
import { postCountWorkbook } from '@/stock/count/requests'
import { useDemo } from '@/testing/demo'

const demo = useDemo()
const { PLU } = demo.world.storeOf(undefined).stock.rows[0]!

/**
 * The cells are all written as strings, which is what makes the count arrive as text. The first
 * row supplies the column names.
 */
async function book(code: string, counted: string) {
  const cells = [
    ['Code', 'Description', 'Counted'],
    [code, '', counted],
  ]
  const content = await writeExcelFile(cells.map((row) => row.map((value) => ({ value })))).toBuffer()
  await postCountWorkbook(new File([new Uint8Array(content)], 'count.xlsx'))
}

it.each([
  ['1 250', 1250],
  ['12.5', 12.5],
])('a workbook counts "%s", which it holds as text', async (counted, onHand) => {
  await book(PLU, counted)
  expect(demo.world.storeOf(undefined).stock.find(PLU)!.QTY).toBe(onHand)
})

it.each([
  [PLU, 'a dozen', '"a dozen" is not a figure'],
  ['', '1271', 'The count of 1271 has no code'],
])('a workbook that counts "%s" as "%s" is refused', async (code, counted, reason) => {
  await expect(book(code, counted)).rejects.toThrow(reason)
})
