import { afterEach, describe, expect, test, vi } from 'vitest'
import type { HardwareIPC } from '@/core/hosts/bridges'
import { toasts } from '@/core/messages/toasts'
import { useDemo } from '@/testing/demo'
import { withSavedLayout } from './labelLayout'
import { dispatch } from '@/store/store'

const demo = useDemo()
const plu = () => demo.world.storeOf(undefined).stock.rows[0]!.PLU
const inShell = (hardware: HardwareIPC) => {
  window.hardwareIPC = hardware
}

// `printLabels` posts online only while the shell has no `printLabel`, so a bridge left behind
// would turn the next test's labels away from the print service.
afterEach(() => {
  delete window.hardwareIPC
  // Empties the array in place, because the program holds the same one.
  toasts.splice(0)
})

describe('a line finds its saved place', () => {
  const at = (x: number) => ({ size: 1, x, y: 1 })
  const saved = [
    { type: 'EAN', ...at(10) },
    { type: 'barcode', ...at(20) },
    { type: 'PLU', ...at(30) },
    { type: 'Selling_Price', ...at(40) },
  ]
  // An override counts by its exact spelling first: 'Barcode' finds x 50 here, while 'BARCODE'
  // passes it by and ends at the saved EAN field, x 10. `NAME` has no coordinates at all.
  const overrides = { Barcode: at(50), NAME: {}, sku: at(60) }

  test.each([
    ['by its plain name', 'SELLING-PRICE', 0, 40],
    ['by its kind, the first field of which has it', 'BARCODE', 0, 10],
    ['by its kind', 'upc', 0, 10],
    ['where it was just put', 'Barcode', 0, 50],
    ['where its kind was just put', 'Item Code', 0, 60],
    ['by its position when nothing else fits', 'Promotion', 2, 30],
    ['nowhere beyond the layout', 'Promotion', 4, 99],
  ])('%s', (_, type, position, x) => {
    // Position 2 makes three equal lines, so the last one has index 2 and can fall back on the
    // third saved field, x 30. The layout has four fields, so index 4 finds none and keeps its own
    // 99.
    const lines = Array.from({ length: position + 1 }, () => ({ type, value: 'v', ...at(99) }))
    const { labelline } = withSavedLayout(
      { labelWidth: 5, labelHeight: 3, LabNum: 1, labelline: lines },
      saved,
      overrides,
    )
    expect(labelline[position]).toEqual({ type, value: 'v', size: 1, x, y: 1 })
  })
})

test('labels go to the print service, laid out as the store has saved it', async () => {
  demo.controls.behave({ path: 'getAllLabelFields', reply: [{ id: 1, type: 'description', size: 12, x: 7 }] })
  // Stored with `size` and `y` undefined. The expected y of 19 shows that a coordinate missing
  // from an override doesn't blank the label's.
  await dispatch('setLabelFieldOverride', { type: 'Barcode', x: 4 })
  await dispatch('getLabelPrintData', { plu: plu(), copies: 1, printer: 'Zebra / Back' })
  const { path, body } = demo.controls.requests('printing/label')[0]!
  // The slash in the printer's name has to stay encoded, or it would start another path segment.
  expect(path).toContain('label/Zebra %2F Back')
  expect((body as { labelline: object[] }).labelline).toMatchObject([
    { type: 'Description', size: 12, x: 7, y: 3 },
    { type: 'SellingPrice' },
    { type: 'Barcode', x: 4, y: 19 },
  ])
})

test.each([{ status: 503 }, { reply: 'no list' }])(
  'labels print without a layout that is answered with %j, and the user is told',
  async (answer) => {
    demo.controls.behave({ path: 'getAllLabelFields', ...answer })
    await dispatch('getLabelPrintData', { plu: plu(), copies: 1, printer: 'Zebra' })
    expect(demo.controls.requests('printing/label')).toHaveLength(1)
    expect(toasts.map(({ title }) => title)).toEqual(['Labels are printed without the saved layout'])
  },
)

// An object is the part of the result to expect, a string the message of the error thrown. A
// timeout without a warning or error text gets the general 'disabled' message, and a rejection
// with a known code is turned into a result by `refusalOf`.
test.each<[string, () => Promise<object>, object | string, string?]>([
  [
    'prints',
    async () => ({ success: true, summary: { successful: 2 }, warning: 'Low on paper' }),
    { success: true, message: 'Successfully printed 2 label(s)' },
    'Low on paper',
  ],
  [
    "can't print here",
    async () => ({ success: false, code: 'PRINT_TIMEOUT' }),
    { success: false, code: 'PRINT_TIMEOUT' },
    'Label printing is disabled on this platform.',
  ],
  [
    'refuses by failing',
    () => Promise.reject({ response: { data: { code: 'UNSUPPORTED_PLATFORM', error: 'Not on this system' } } }),
    { success: false, message: 'Not on this system' },
    'Not on this system',
  ],
  ['fails', async () => ({ success: false, summary: { error: 'Out of labels' } }), 'Out of labels'],
])('a desktop shell that %s', async (_, printLabel, expected, toast) => {
  inShell({ printLabel })
  const printed = dispatch('printLabels', { printer: 'Zebra', printData: null })
  if (typeof expected === 'string') await expect(printed).rejects.toThrow(expected)
  else expect(await printed).toMatchObject(expected)
  if (toast) expect(toasts.map(({ message }) => message)).toContain(toast)
})

test('a printer that never answers is given up after 20 seconds', async () => {
  // Must come before the dispatch, which starts the 20-second timer itself.
  vi.useFakeTimers()
  inShell({ printLabel: () => new Promise(() => undefined) })
  // The given profile spares a read from storage. The expectation is attached before the clock
  // moves, so that the rejection is already handled when it comes.
  const printed = expect(dispatch('printLabels', { printer: 'Zebra', printData: null, profile: {} })).rejects.toThrow(
    'timed out',
  )
  await vi.advanceTimersByTimeAsync(20_000)
  await printed
  vi.useRealTimers()
})

test('prices reach the scale only through the desktop shell', async () => {
  await expect(dispatch('sendPriceToScale', [])).rejects.toThrow(
    'Scale IPC handler is not available in this environment',
  )
  const scaleSaveProduct = vi.fn().mockResolvedValueOnce({ ok: true }).mockResolvedValueOnce({ ok: false })
  inShell({ scaleSaveProduct })
  expect(await dispatch('sendPriceToScale', [(await dispatch('getItemByPLU', plu()))!])).toEqual({ ok: true })
  expect(scaleSaveProduct.mock.calls[0]![0]).toMatchObject({
    items: [{ PLU: plu() }],
    storeDB: 'mulonga_cairo',
    serverApi: expect.stringContaining('OnlineSalesServer'),
  })
  // The second answer has `ok: false` and no error text, which leads to the fallback message.
  await expect(dispatch('sendPriceToScale', [])).rejects.toThrow('Scale integration failed')
})
