/*
 * Checks the text `toCsv` builds, the cells `exportRows` puts in a workbook, and how
 * `saveExportFile` hands a file over. CSV results are mostly compared as whole strings, byte-order
 * mark included. The workbook writer and the phone's file module are mocks, so those tests read
 * what the mocks were called with instead of a real file.
 */
import { afterEach, expect, it, vi } from 'vitest'
import writeExcelFile from 'write-excel-file/browser'
import { exportRows, saveExportFile, toCsv, type ExportColumn } from './exports'
import { shareFile } from '@/core/hosts/phoneFiles'

vi.mock('@/core/hosts/phoneFiles')
vi.mock('write-excel-file/browser', () => ({ default: vi.fn(() => ({ toBlob: async () => new Blob() })) }))
// The phone test sets this global; left behind, it would carry over into the workbook test after
// it.
afterEach(() => void delete window.Capacitor)

const columns: ExportColumn<{ name: string; quantity: unknown; note?: unknown }>[] = [
  { key: 'name', label: 'Name, long' },
  { key: 'quantity', label: 'Quantity' },
  { key: 'note', label: 'Note' },
]

it('writes a file that reads back as it was', () => {
  const rows = [
    { name: 'Tea, green', quantity: 0, note: null },
    { name: '10" pan', quantity: 2.5, note: 'two\nlines' },
    { name: 'Salt', quantity: false },
  ]
  // Only null and undefined become empty cells, so 0 and false are written out. Salt has no note,
  // yet keeps its last comma so that the columns stay aligned.
  expect(toCsv(rows, columns)).toBe(
    '\ufeff"Name, long",Quantity,Note\r\n"Tea, green",0,\r\n"10"" pan",2.5,"two\nlines"\r\nSalt,false,',
  )
})

it('another delimiter leaves the commas inside values alone', () => {
  expect(toCsv([{ name: 'Tea, green', quantity: 1, note: 'a;b' }], columns, { delimiter: ';' })).toContain(
    '\r\nTea, green;1;"a;b"',
  )
})

// Numbers pass by their type: -1e-7 would fail the pattern for plain figures because of its "e".
// The text "-1,250.00" matches that pattern and is quoted only for its comma.
it.each([
  ['=HYPERLINK("http://x.example")', `"'=HYPERLINK(""http://x.example"")"`],
  ['+260 977 123456', "'+260 977 123456"],
  ['@SUM(1)', "'@SUM(1)"],
  ['-2+3', "'-2+3"],
  ['\t=1', "'\t=1"],
  ['\r=1', `"'\r=1"`],
  [-12.5, '-12.5'],
  [-1e-7, '-1e-7'],
  ['-1,250.00', '"-1,250.00"'],
  ['-', '-'],
  ['Tea = green', 'Tea = green'],
])('the value %j is no formula in a spreadsheet', (quantity, cell) => {
  expect(toCsv([{ quantity }], [{ key: 'quantity', label: 'Quantity' }])).toBe(`\ufeffQuantity\r\n${cell}`)
})

it('amounts in several currencies name theirs, and those in the store’s own alone need not', () => {
  const owed: ExportColumn<{ owed: number; symbol?: string }>[] = [
    { key: 'owed', label: 'Owed', format: 'money', symbol: ({ symbol }) => symbol },
  ]
  // One row in another currency adds the column for all rows; the row without a symbol falls back
  // to the store's K.
  expect(toCsv([{ owed: 5 }, { owed: 2, symbol: '$' }], owed)).toBe('\ufeffOwed,Currency\r\n5,K\r\n2,$')
  expect(toCsv([{ owed: 5 }, { owed: 2, symbol: 'K' }], owed)).toBe('\ufeffOwed\r\n5\r\n2')
  // The boards of a customer and a supplier write theirs as plain figures with a symbol.
  const paid = [{ ...owed[0]!, format: 'number' as const }]
  expect(toCsv([{ owed: 2, symbol: '$' }], paid)).toBe('\ufeffOwed,Currency\r\n2,$')
})

it('a column that is computed is written as it is computed', () => {
  const margin = {
    key: 'margin',
    label: 'Margin',
    value: ({ price, cost }: { price: number; cost: number }) => price - cost,
  }
  expect(toCsv([{ price: 12, cost: 9 }], [margin])).toContain('\r\n3')
})

it('a phone offers a file to its other apps, and downloads what it can not offer', async () => {
  window.Capacitor = { isNativePlatform: () => true, getPlatform: () => 'ios' }
  const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  await saveExportFile('Plu', 'text/csv', 'a/b.csv')
  expect(shareFile).toHaveBeenCalledWith('Plu', 'a-b.csv')
  expect(download).not.toHaveBeenCalled()

  vi.spyOn(console, 'warn').mockReturnValue()
  vi.mocked(shareFile).mockRejectedValueOnce(new Error('No space left'))
  expect(await saveExportFile('Plu', 'text/csv', 'b.csv')).toBe(true)
  // The spy counts across both saves, so this one click belongs to the save whose sharing failed.
  expect(download).toHaveBeenCalledOnce()
})

it('a workbook has amounts as numbers, however they arrived, and codes as they came', async () => {
  const rows = [
    { plu: '0042', cost: '1,250.50' },
    { plu: '7', cost: 3 },
    { plu: '8', cost: null },
  ]
  await exportRows(
    rows,
    [
      { key: 'plu', label: 'PLU' },
      { key: 'cost', label: 'Cost', format: 'money' },
    ],
    'stock',
    'xlsx',
  )
  const [, ...lines] = vi.mocked(writeExcelFile).mock.lastCall![0] as unknown as ({ value: unknown } | null)[][]
  // Without a format "0042" stays text and keeps its zeros, while the money column turns
  // "1,250.50" into 1250.5. A null cost gives a null cell, read here as undefined.
  expect(lines.map((cells) => cells.map((cell) => cell?.value))).toEqual([
    ['0042', 1250.5],
    ['7', 3],
    ['8', undefined],
  ])
})
