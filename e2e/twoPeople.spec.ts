import { choose, press, rows } from './steps.ts'
import { expect, test, type Page } from './test.ts'

type Entries = Record<string, string | boolean | { choose: string }>

/** A form whose record goes out whole, and what each of two people changes in it. */
interface SharedForm {
  address: string
  /** From the address to the form. */
  open?: (page: Page) => Promise<void>
  mine: Entries
  theirs: Entries
  save: string
  /** Where the record goes, and what of it must be in the second save. */
  sends: [path: string, record: Record<string, unknown>]
}

const forms: Record<string, SharedForm> = {
  'a supplier': {
    address: '/supplier-update?id=S012',
    open: (page) => press(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile'),
    mine: { Bank: 'Luangwa Trust Bank' },
    theirs: { 'Archive Supplier': true, Address: 'Plot 7' },
    save: 'Save Profile',
    sends: ['/supplier/', { Bank: 'Luangwa Trust Bank', archived: true, Adr1: 'Plot 7' }],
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
  'a category of fixed assets': {
    address: '/AssetCategories',
    open: (page) => press(rows(page).first(), /^Edit/),
    mine: { 'Asset Name': 'Vans' },
    theirs: { Currency: { choose: 'Dollar' } },
    save: 'Edit Asset',
    sends: ['/assets/', { safeName: 'Vans', currency: 'US Dollar' }],
  },
}

async function enter(page: Page, entries: Entries) {
  for (const [label, entry] of Object.entries(entries)) {
    const field = page.getByLabel(label, { exact: true }).last()
    if (typeof entry === 'string') await field.fill(entry)
    else if (typeof entry === 'boolean') await field.setChecked(entry)
    else await choose(page, label, entry.choose)
  }
}

for (const [name, { address, open, mine, theirs, save, sends }] of Object.entries(forms))
  test(`two people change ${name}, and both changes stay`, async ({ page, context, signIn, demo }) => {
    await signIn()
    const colleague = await context.newPage()
    for (const one of [page, colleague]) {
      await one.goto(address)
      await open?.(one)
    }
    const [path, record] = sends
    const written = async () => (await demo.received(path)).filter(({ method }) => method !== 'GET')

    await enter(page, mine)
    await enter(colleague, theirs)
    await press(colleague, save)
    await expect.poll(async () => (await written()).length).toBe(1)

    await press(page, save)
    await expect.poll(async () => (await written())[1]?.body).toMatchObject(record)
  })
