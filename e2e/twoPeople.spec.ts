/*
 * Checks that when two people have the same record open and save one after the other, the second
 * save keeps what the first one changed. Each entry of the table gives a form, one change per
 * person and the fields expected in the last request, and the loop at the end makes a test of it.
 * Both pages load the form before either saves, so the second saver starts from a record that is
 * out of date by then.
 */
import { choose, press, rows } from './steps.ts'
import { enterAsTechnician } from './technician.ts'
import { expect, test, type Page } from './test.ts'

/** What somebody types, ticks and chooses, by the labels of the fields; or how else they change the form. */
type Change = Record<string, string | boolean | { choose: string }> | ((page: Page) => Promise<void>)

/** A form whose record goes out whole, and what each of two people changes in it. */
interface SharedForm {
  address: string
  /** From the address to the form. */
  open?: (page: Page) => Promise<void>
  /**
   * Mine is saved last, theirs first. The two touch different fields, so neither value has to win
   * over the other.
   */
  mine: Change
  theirs: Change
  save: string
  /** Where the record goes, and what of it must be in the second save. */
  sends: [path: string, record: Record<string, unknown>]
}

/**
 * The key completes the title of the test. `sends` uses the names and types of the request body,
 * not the labels: the text '100' typed into Credit Limit is expected as the number 100.
 */
const forms: Record<string, SharedForm> = {
  'a supplier': {
    address: '/supplier-update?id=S012',
    open: (page) => press(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile'),
    mine: { Bank: 'Luangwa Trust Bank' },
    theirs: { 'Update Franchise': false, Address: 'Plot 7' },
    save: 'Save Profile',
    sends: ['/supplier/', { Bank: 'Luangwa Trust Bank', franchiseSupplier: false, Adr1: 'Plot 7' }],
  },
  'a customer': {
    address: '/debtor-update?id=1004',
    open: (page) => press(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile'),
    mine: { 'LPO No.': '77' },
    theirs: { 'Block / Hide from Sales': true, 'Credit Limit': '100' },
    save: 'Save Profile',
    sends: ['OnlineSalesServer/debtor', { lpo: '77', blocked: true, CreditLimiit: 100 }],
  },
  'an employee': {
    address: '/employee-update?id=105',
    mine: { Surname: 'Moono' },
    theirs: { Email: 'new@example.com', 'Security Group': { choose: 'Storeman' } },
    save: 'SAVE',
    sends: ['/employee/', { Surname: 'Moono', Email: 'new@example.com', Type: 'Storeman' }],
  },
  'a head-office user': {
    address: '/Franchise-employee-update?id=72',
    mine: { Email: 'new@example.com' },
    theirs: { 'Security Group': { choose: 'Accountant' } },
    save: 'SAVE',
    sends: ['/api/franchise/', { email: 'new@example.com', roleId: 2 }],
  },
  'a preparation option': {
    address: '/cooking-instructions?plu=2028',
    open: async (page) => {
      await press(page, 'View Options')
      await press(page, 'Show options of Served with')
      await press(page, 'Edit Chips')
      await page.getByLabel('Show Advanced').check()
    },
    mine: { 'Option Name (Required)': 'Potato chips' },
    theirs: { 'Option Price (Optional)': '18' },
    save: 'Save',
    sends: ['group_messages', { CookingMsg: 'Potato chips', Price: 18 }],
  },
  'a stock category': {
    address: '/stock-categories-search',
    open: async (page) => {
      await choose(page, 'Main Category', 'Bakery')
      await press(page, 'Edit Bakery')
    },
    mine: { 'Category Name': 'Bread And Cakes' },
    theirs: { 'Hide Category From Sales': true },
    save: 'Submit',
    sends: ['/category/', { MainCatName: 'Bread And Cakes', Stock: true }],
  },
  'the shortcuts of the tills': {
    address: '/Shortcuts',
    // A key press can't be written as a label with a value, so this change is a function.
    mine: (page) => page.getByLabel('Refund').press('F9'),
    theirs: (page) => page.getByLabel('Reprint').press('F10'),
    save: 'Save Shortcuts',
    sends: ['keys/update', { Refund: 'F9', Reprint: 'F10' }],
  },
  'the label layout': {
    address: '/SystemSettings',
    open: async (page) => {
      await enterAsTechnician(page)
      await press(rows(page, 'Barcode').first(), /^Edit/)
    },
    mine: (page) => press(page, 'Top Center'),
    theirs: (page) => press(page, 'XS'),
    save: 'Submit',
    sends: ['updateLabelFields', { x: 20, y: 4, size: 1 }],
  },
  'a group of stores': {
    address: '/franchise/stock/store-groups?invoicer=mulonga_cairo',
    open: (page) => press(page, /^Edit.*Lusaka/),
    mine: { 'Price Used': { choose: 'Price 3' } },
    theirs: { 'Price Control': false },
    save: 'Update',
    sends: ['Franchise/Group/', { send_at: 'Price_3', price_control: false }],
  },
  'a category of fixed assets': {
    address: '/AssetCategories',
    open: (page) => press(rows(page).first(), /^Edit/),
    mine: { 'Asset Name': 'Vans' },
    theirs: { Currency: { choose: 'Dollar' } },
    save: 'Edit Asset',
    sends: ['/assets/', { safeName: 'Vans', currency: 'US Dollar' }],
  },
}

async function enter(page: Page, change: Change) {
  if (typeof change === 'function') return change(page)
  for (const [label, entry] of Object.entries(change)) {
    // Exact, so that a longer label containing this one doesn't match; where several fields share
    // the label, the last one is taken.
    const field = page.getByLabel(label, { exact: true }).last()
    if (typeof entry === 'string') await field.fill(entry)
    else if (typeof entry === 'boolean') await field.setChecked(entry)
    else await choose(page, label, entry.choose)
  }
}

for (const [name, { address, open, mine, theirs, save, sends }] of Object.entries(forms))
  test(`two people change ${name}, and both changes stay`, async ({ page, context, signIn, demo }) => {
    await signIn()
    // A page of the same context shares its cookies, the demo-shop one included, so both people
    // work in the same shop.
    const colleague = await context.newPage()
    for (const one of [page, colleague]) {
      await one.goto(address)
      await open?.(one)
    }
    const [path, record] = sends
    // Reads of the same address are left out, so that only saves are counted.
    const written = async () => (await demo.received(path)).filter(({ method }) => method !== 'GET')

    await enter(page, mine)
    await enter(colleague, theirs)
    await press(colleague, save)
    // The colleague's save must have arrived before mine goes out, or index 1 below might pick the
    // wrong request.
    await expect.poll(async () => (await written()).length).toBe(1)

    await press(page, save)
    // The second body must hold both changes: for the supplier, Bank from this page and also Adr1
    // 'Plot 7', which was typed only on the colleague's. Until that request arrives the value is
    // undefined and the poll tries again. Fields that `record` doesn't list are ignored.
    await expect.poll(async () => (await written())[1]?.body).toMatchObject(record)
  })
