import { purchasesOf } from '../../demo/purchasing/purchases.data.ts'
import { World } from '../../demo/world/world.ts'
import { scan, type, typeOver } from '../steps.ts'
import { expect, type Page } from '../test.ts'

/** What the flows of receiving know of the demo shop, and the steps that they share. */
export const purchasesIn = (store?: string) => purchasesOf(new World().storeOf(store))

/** Numbers of vouchers and orders depend on how much history the shop has today. */
export function receivingOpenings() {
  const store = 'mulonga_ndola'
  const saved = purchasesIn().vouchers.rows.find(({ processed }) => !processed)!
  const counted = purchasesIn(store).orders.rows.find(({ gateEntry, processedDate }) => gateEntry && !processedDate)!
  return {
    'stock-receive-items': { path: '/stock-receive-items?isGRV=true&supplier=S004' },
    'resume-saved-grv': { path: `/resume-saved-grv?isGRV=true&supplier=${saved.supplier}&savedGrv=${saved.GrvNum}` },
    'view-gate-entry': {
      path: `/view-gate-entry?gateEntryID=${counted.gateEntry}&supplier=${counted.supplier}&orderNumber=${counted.orderNum}`,
      store,
    },
    GRV: { path: '/GRV?supplier=S004' },
  }
}

export const field = (page: Page, label: string) => page.getByRole('textbox', { name: label })

/** By keyboard, since a message may lie over the buttons of the page's head. */
export async function press(page: Page, name: string) {
  const button = page.getByRole('button', { name, exact: true }).last()
  await expect(button).toBeEnabled()
  await button.press('Enter')
}

export async function answer(page: Page, question: string, button: string) {
  await page.getByRole('alertdialog', { name: question }).getByRole('button', { name: button, exact: true }).click()
}

export async function startScanning(page: Page) {
  await expect(page.getByRole('combobox', { name: 'Description' })).toBeFocused()
  await page.keyboard.press('Shift+Tab')
  await page.keyboard.press('Space')
}

/** A new delivery, ready for its first scan. */
export async function beginDelivery(page: Page, supplier = 'S004') {
  await page.goto(`/stock-receive-items?isGRV=true&supplier=${supplier}`)
  await startScanning(page)
}

/** Leaves the item in the panel, with the focus on its quantity. */
export async function scanItem(page: Page, code: string) {
  await scan(page, code)
  await expect(field(page, 'Quantity Received')).toBeFocused()
}

export async function receive(page: Page, code: string, quantity: number) {
  await scanItem(page, code)
  await type(page, `${quantity}\n`)
  await expect(field(page, 'Quantity Received')).toBeHidden()
}

/** A voucher or an order of one line, ready to be finalized. */
export async function capture(page: Page, isVoucher = true, quantity = 2, root = '') {
  await page.goto(`${root}/stock-receive-items?isGRV=${isVoucher}&supplier=S004`)
  await startScanning(page)
  await receive(page, purchasesIn().listed('S004')[0]!.PLU, quantity)
  await typeOver(field(page, isVoucher ? 'Supplier Invoice No.' : 'Purchase Order Reference'), 'INV-77')
  if (!isVoucher) await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
}
