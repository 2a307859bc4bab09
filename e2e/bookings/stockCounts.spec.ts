/*
 * Describes changes to the stock itself: counts, a conversion, an adjustment, a production and the
 * archiving of an item. The items come from the shared stock data, so expected quantities are
 * worked out from it and not written down. Each of these figures starts from the item's original
 * quantity, so a booking relies on stock that no other one has changed. Where a write takes effect
 * in the lost case, the checks look for the new quantity beside the kept entry.
 */
import writeExcelFile from 'write-excel-file/node'
import { button, choose, dialog, press, rows, typeOver } from '../steps.ts'
import { findInStock, scanInto, stock } from '../areaSteps/stock.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

const firstCount = (page: Page) => rows(page).first().getByRole('textbox')
/** As the services count it: 0 adds stock, 1 removes it. */
const removed = 1
/**
 * Groups thousands as the lists do: 1250 becomes "1,250".
 */
const formatQty = (quantity: number) => quantity.toLocaleString('en-US')
/**
 * The first item that is made in the store, which the production needs. The ! only satisfies the
 * compiler: without such an item, reading bread.PLU further down would fail as soon as the module
 * loads.
 */
const bread = stock.find(({ StockSetting }) => StockSetting.Made)!

// The modes differ in address, in body and in the last column, which goes into lost.again. Only
// Legacy sends the counted items along with the finalising request. as const keeps 'known' and
// 'asks' as literals.
for (const [mode, write, sends, again] of [
  ['Optimized', /chunked\/finalize/, { createdBy: 'Chanda' }, 'known'],
  ['Legacy', /stocktake\/\w+$/, { user: 'Chanda', items: [{ counted: 0 }] }, 'asks'],
] as const) {
  booking(`a stock take (${mode})`, {
    write,
    sends,
    async fill(page) {
      await page.goto('/stock-take')
      await choose(page, 'Processing Mode', mode)
      await press(page, 'Start Stock Take')
      await expect(firstCount(page)).toBeVisible()
      await typeOver(page.getByPlaceholder('Search PLU or Description'), bread.PLU)
      // Waits until the search has left only the bread. Otherwise the 0 could be typed into the
      // first row of the full list, which is another item.
      await expect(rows(page)).toHaveCount(1)
      await typeOver(firstCount(page), '0')
    },
    // The first press asks for confirmation, and the returned button gives it.
    async button(page) {
      await press(page, 'Finalize Stock Take')
      return button(page, 'Yes, finalize stock take!')
    },
    isKept: (page) => expect(firstCount(page)).toHaveValue('0'),
    success: 'Stock Take finalized successfully',
    colleagueWasFirst: null,
    lost: { shows: (page) => expect(firstCount(page)).toHaveValue('0'), again },
  })
}

/**
 * The cast tells the compiler that there is a first item. The receiver below is sought from the
 * second item on, as place is 0 and so falsy for the source. Its cost must be within 30% of the
 * source's: for a source at 100, more than 70 and less than 130.
 */
const [source] = stock as [(typeof stock)[0]]
/** Worth about as much, as what is converted is. */
const receiver = stock.find(({ InclCost }, place) => place && Math.abs(InclCost / source.InclCost - 1) < 0.3)!

booking('a conversion', {
  write: /newConvertion/,
  sends: {
    fromPlu: source.PLU,
    fromQty: 2,
    receivers: [{ PLU: receiver.PLU, toQty: 2 }],
    updateReceiverCost: true,
    user: 'Chanda',
  },
  async fill(page) {
    await page.goto('/stock-conversion')
    // entries() pairs the source with 0 and the receiver with 1, which are also the positions of
    // their fields. Both get a quantity of 2, as fromQty and toQty expect.
    for (const [place, item] of [source, receiver].entries()) {
      await scanInto(page.getByRole('combobox', { name: 'Item', exact: true }).nth(place), item)
      await typeOver(page.getByRole('textbox', { name: 'Qty' }).nth(place), '2')
    }
  },
  button: (page) => button(page, 'Convert'),
  isKept: (page) => expect(rows(page)).toHaveCount(1),
  colleagueWasFirst: null,
  lost: {
    // The source has gone down by 2 while the entry still stands: from 1250 the page has to show
    // "Current: 1,248", with 2 left in the field.
    async shows(page) {
      await expect(page.getByText(`Current: ${formatQty(source.QTY - 2)}`)).toBeVisible()
      await expect(page.getByRole('textbox', { name: 'Qty' }).first()).toHaveValue('2')
    },
    again: 'asks',
  },
  success: 'Stock Converted Successfully',
})

// adjustmentType has to be 1, which goes with the choice of Remove Stock in fill. The quantity
// itself is sent as a positive 2.
booking('an adjustment', {
  write: /\/adjustment$/,
  sends: { plu: bread.PLU, qty: 2, adjustmentType: removed, user: 'Chanda' },
  async fill(page) {
    await (await findInStock(page, bread.PLU, '/stock-adjustment')).getByRole('button').click()
    await page.getByLabel('Remove Stock(Damaged)').check()
    await typeOver(page.getByLabel('Adjustment Qty'), '2')
    await page.getByLabel('Reason').fill('Mouldy')
  },
  button: (page) => button(page, 'Adjust Qty'),
  isKept: (page) => expect(page.getByLabel('Reason')).toHaveValue('Mouldy'),
  colleagueWasFirst: null,
  lost: {
    // The dialog shows the plain number and the list the grouped one. From 1250, they read 1248
    // and "1,248".
    async shows(page) {
      await expect(page.getByLabel('Reason')).toHaveValue('Mouldy')
      await expect(dialog(page, 'Adjust Qty')).toContainText(`Current QTY : ${bread.QTY - 2}`)
      await expect(rows(page, bread.Description).first()).toContainText(formatQty(bread.QTY - 2))
    },
    again: 'asks',
  },
  success: 'quantity has been adjusted successfully.',
})

// Production adds to the stock, so the lost case expects 5 more than the original quantity, in the
// dialog and in the list behind it.
booking('a production', {
  write: /Manufacture/,
  sends: { PLU: bread.PLU, ProducedQTy: 5, User: 'Chanda' },
  async fill(page) {
    await (await findInStock(page, bread.PLU, '/stock-production')).getByRole('button').click()
    await typeOver(page.getByLabel('Production Qty'), '5')
  },
  button: (page) => button(page, 'Produce'),
  isKept: (page) => expect(page.getByLabel('Production Qty')).toHaveValue('5'),
  colleagueWasFirst: null,
  lost: {
    async shows(page) {
      await expect(page.getByLabel('Production Qty')).toHaveValue('5')
      await expect(dialog(page, 'Production')).toContainText(`Current QTY : ${bread.QTY + 5}`)
      await expect(rows(page, bread.Description).first()).toContainText(formatQty(bread.QTY + 5))
    },
    again: 'asks',
  },
  success: `5 Of ${bread.Description} Produced`,
})

booking('a stock take from a workbook', {
  write: /stockImport\/\w+\/stockTake/,
  async fill(page) {
    await page.goto('/stock-take')
    await choose(page, 'Stock Take Type', 'Import Stock Take')
    // The first row holds the headings, and the second counts 8 of the bread.
    const cells = [
      ['Code', 'Description', 'Counted'],
      [bread.PLU, bread.Description, 8],
    ]
    // Each value is wrapped in an object, the form in which the library takes a cell. The workbook
    // stays in memory and is handed to the file input as a buffer, so no file has to be written or
    // removed.
    const buffer = await writeExcelFile(cells.map((row) => row.map((value) => ({ value })))).toBuffer()
    await page
      .locator('input[type=file]')
      .setInputFiles({ name: 'count.xlsx', mimeType: 'application/octet-stream', buffer })
  },
  button: (page) => button(page, 'Finalize Imported Stock Take'),
  // The name of the chosen file stands for the entry here, as there is no field to look at.
  isKept: (page) => expect(page.getByText('count.xlsx')).toBeVisible(),
  success: 'Stock Take finalized successfully',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByText('count.xlsx')).toBeVisible(), again: 'asks' },
})

booking('the deletion of an item', {
  write: /massArchive/,
  async fill(page) {
    await page.goto('/StockArchive')
    // The bread has to belong to this category, or the search that follows finds no row.
    await choose(page, 'Main Category', 'Bakery')
    await press(page, 'View Stock')
    await typeOver(page.getByRole('searchbox', { name: 'Search Stock' }), bread.PLU)
    await rows(page, bread.PLU).click()
    // The number in the name is the count of selected items, so this press also makes sure that
    // the click on the row selected just one.
    await press(page, 'Archive Selected (1)')
  },
  button: (page) => button(page, 'Yes, archive it!'),
  // The row stays in the list until the item is archived. In the lost case it has to be gone,
  // which shows that the write took effect.
  isKept: (page) => expect(rows(page, bread.PLU)).toHaveCount(1),
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(rows(page, bread.PLU)).toHaveCount(0), again: 'asks' },
  success: 'Items Archived Successfully',
})
