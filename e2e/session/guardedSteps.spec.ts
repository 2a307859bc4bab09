/*
 * Builds one browser test from each entry of the table guarded, whose outer keys are rights and
 * whose inner keys name what the right protects. A test takes that single right from the cashier's
 * group and plays the entry's presses twice, each time up to the question for the right. The first
 * time the question is cancelled, and neither the result nor a write to a new path may follow. The
 * second time a supervisor's PIN answers it, and the result has to appear. An entry therefore has
 * to be repeatable from its address, and its last press has to be the one that raises the
 * question.
 */
import { permissions } from '../../demo/session/people.data.ts'
import { stock } from '../areaSteps/stock.ts'
import { settled } from '../soundness.ts'
import { authorize, button, choose, press, refusal, rows } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * One record serves both attempts, so the result in then must not hold yet when the question has
 * been cancelled. A pattern that matched the address in at, for instance, would fail the first
 * check.
 */
interface Step {
  /**
   * Loaded anew before each attempt, so the presses begin at the opened screen and not where
   * Cancel left it.
   */
  at: string
  /** Presses, one after the other; the last one asks for the right. */
  press: (string | ((page: Page) => Promise<void>))[]
  /** What only the right leads to: words of a dialog or notice, or an address. A new window unless given. */
  then?: string | RegExp
}

/**
 * The page is known only once a test runs, so this returns a function for the press list. The
 * patterns are beginnings such as /^Edit/, which leaves room for a button name that goes on after
 * the word.
 */
const rowButton = (name: RegExp) => (page: Page) => button(rows(page).first(), name).click()
/**
 * Exactly one row gets ticked, and other words rely on it: 'Approve 1 Purchase Order(s)?' and
 * 'Create Special with Selected (1)' both hold that count. check() leaves a box that is already
 * ticked as it is, where a click would clear it.
 */
const tickFirst = (page: Page) => rows(page).first().getByRole('checkbox').check()
/**
 * The name becomes part of a pattern unescaped, so brackets or a question mark in it would act as
 * pattern signs. 'Create' turns into /^Create/, which may fit several buttons; first() settles on
 * one, as Playwright refuses to click an ambiguous locator. Looking only inside main keeps buttons
 * elsewhere on the page out.
 */
const tile = (name: string) => (page: Page) =>
  button(page.getByRole('main'), new RegExp(`^${name}`))
    .first()
    .click()
/**
 * Needs the menu open, so 'Toggle Menu' comes before it in the press list. It stops short of
 * asking for the right; 'Generate Sales Dump' after it does that.
 */
async function fillSalesDump(page: Page) {
  await page.getByRole('searchbox', { name: 'Search screens' }).fill('Sales Dump')
  await button(page, /^Sales Dump Export/).click()
  // Both ends get the same day, which makes a range of one day.
  for (const label of ['From:', 'To:']) await page.getByLabel(label).fill('2026-01-05')
}
/**
 * Has to be pressed before a row is touched, because tickFirst and rowButton take whichever row is
 * first at that moment.
 */
const lastDays = 'Last 7 Days'
/**
 * Stands only in then: seeing this answer offered is the result, and it is not pressed, so these
 * steps end before anything is deleted.
 */
const deletion = 'Yes, delete it!'
/** Of an item with a recipe. */
const itemPage = `/stock-edit?plu=${stock.find(({ StockSetting }) => StockSetting.Made)!.PLU}`

/** The steps inside screens that ask for a right, by that right. `src/routes.test.ts` has those of addresses and menu. */
const guarded: Record<string, Record<string, Step>> = {
  addStock: {
    'create an item': { at: '/dashboard', press: [tile('Create')], then: /stock-create/ },
    'create an item while receiving': {
      at: '/stock-receive-items?isGRV=true&supplier=S004',
      press: ['New Item'],
      then: 'Create New/Missing Item',
    },
    'order what is short': {
      at: '/stock-receive-items?isGRV=false&supplier=S004',
      press: ['Order below minimum'],
      then: 'Purchase from below Minimum',
    },
    'transfer what is short': {
      at: '/transfer-items?storeID=4102',
      press: ['Order below minimum'],
      then: 'Purchase from below Minimum',
    },
  },
  Adjustment: { 'convert an item on its page': { at: itemPage, press: ['Convert'], then: 'Item to Deduct' } },
  AddCred: { 'create a supplier': { at: '/supplier-search', press: ['Add Supplier'], then: /supplier-create/ } },
  AddDeb: { 'create a customer': { at: '/debtor-search', press: ['Create Customer'], then: /debtor-create/ } },
  approvePurchaseOrder: {
    "approve a supplier's orders": {
      at: '/supplier-update?id=S012&board=purchase-orders',
      press: [tickFirst, 'Approve Selected'],
      then: 'Approve 1 Purchase Order(s)?',
    },
    'approve an order': {
      at: '/supplier-update?id=S012&board=purchase-orders',
      press: [rowButton(/^Edit/), 'Approve Purchase Order'],
      then: 'approved',
    },
    'approve many orders': {
      at: '/view-purchase-orders',
      press: [lastDays, tickFirst, 'Mass Approve P.O'],
      then: 'Approval Complete',
    },
  },
  CloskingSheet: {
    'close a safe': {
      at: '/view-safe?chartID=1002',
      press: ['Safe Close / Finalize', 'Close Safe / Finalize'],
      then: 'Actual Balance',
    },
  },
  convertToInvoice: {
    'invoice delivery notes': {
      at: '/debtor-update?id=1004&board=delivery',
      press: [tickFirst, 'Merge Selected to Invoice'],
      then: 'This will merge all selected delivery notes',
    },
  },
  CreateEmp: { 'create an employee': { at: '/employee-search', press: ['Create Employee'], then: /employee-create/ } },
  currency: {
    'set the currencies': { at: '/finance-select', press: [tile('Currency Setup')], then: /\/currency/ },
  },
  deleteCode: {
    'archive an item on its page': {
      at: itemPage,
      press: [(page) => page.getByLabel('Archive / Delete').check(), 'SAVE'],
      then: 'Item Updated Successfully',
    },
    'archive the items of a category with it': {
      at: '/stock-categories-search',
      press: [(page) => choose(page, 'Main Category', 'Bakery'), 'Delete Bakery', 'Yes , Delete it', 'Yes'],
      then: 'Done',
    },
  },
  deleteEmp: { 'delete an employee': { at: '/employee-search', press: ['Delete Joseph'], then: deletion } },
  editStock: {
    'choose the item to edit': { at: '/stock-edit', press: ['Choose one from the list'], then: /stock-search/ },
    'give items new codes where stock is adjusted': {
      at: '/stock-adjustment',
      press: ['Search Stock', tickFirst, 'Mass Update Code'],
      then: 'Mass Update Stock Codes',
    },
  },
  GRV: {
    'receive an item on its page': { at: itemPage, press: ['Quick Receive'], then: 'Quick Receive From Supplier' },
  },
  invoiceCapture: {
    'record an expense': { at: '/viewExpenseRecords', press: ['Record Expense'], then: 'Capture Expense' },
    'record an expense from the menu': {
      at: '/finance-select',
      press: [tile('Record Expense')],
      then: 'Capture Expense',
    },
    'create a category of expenses': {
      at: '/viewExpensecategories',
      press: [tile('Create')],
      then: 'Create Expense Category',
    },
    'create a category from the menu': {
      at: '/finance-select',
      press: [tile('Create Expense Category')],
      then: 'Create Expense Category',
    },
  },
  ledgerReturn: {
    "take back a customer's payment": {
      at: '/debtor-update?id=1004&board=payments',
      press: [rowButton(/^Delete/)],
      then: deletion,
    },
    'take back a payment to a supplier': {
      at: '/supplier-update?id=S012&board=payments',
      press: [rowButton(/^Delete/)],
      then: deletion,
    },
    "credit a supplier's other invoice": {
      at: '/supplier-update?id=S012&board=invoices',
      press: [rowButton(/^Delete/)],
      then: deletion,
    },
    'void an entry': {
      at: '/supplier-update?id=S001&board=ledger',
      press: [(page) => button(page, /^Void Entry/).click()],
      then: 'Yes, void it!',
    },
    'take back an expense': { at: '/viewExpenseRecords', press: [lastDays, rowButton(/^Delete/)], then: deletion },
    'take back a fixed asset': {
      at: '/AssetRecords',
      press: ['This Year', rowButton(/^Return/)],
      then: 'Yes, return it!',
    },
  },
  MassProduction: { 'produce an item on its page': { at: itemPage, press: ['Produce'], then: 'Production Qty' } },
  Payment: {
    "take a customer's payment": { at: '/debtor-update?id=1004', press: ['Make Payment'], then: /RecievePayment/ },
    'settle an invoice': {
      at: '/debtor-update?id=1004&board=invoices',
      press: [rowButton(/^Pay this invoice/)],
      then: 'Select Payment Source',
    },
  },
  Refund: {
    "credit a customer's invoice": {
      at: '/debtor-update?id=1004&board=invoices',
      press: [rowButton(/^Credit/)],
      then: 'Credit Selection',
    },
    'refund some lines': {
      at: '/view-invoices',
      press: [rowButton(/^Refund/), 'Refund Selected Items'],
      then: /invoice-refund/,
    },
    'refund an invoice by its address': {
      at: '/view-invoices',
      press: [(page) => page.goto('/invoice-refund/10003').then(() => {})],
      then: /invoice-refund/,
    },
    'credit a whole invoice': { at: '/view-invoices', press: [rowButton(/^Refund/), 'Credit Entire Invoice'] },
  },
  Reports: {
    'see what is below its minimum': { at: '/dashboard', press: [tile('Below Min')] },
    'see the value of the stock': { at: '/dashboard', press: [tile('Stock Value')] },
    'see what was received': { at: '/dashboard', press: [tile('Received')] },
    "see the store's warnings": {
      at: '/dashboard',
      press: ['More Actions', (page) => page.getByText('Store Warnings (1)').last().click()],
    },
    "see the head office's reports": { at: '/franchise', press: ['Reports'] },
    'take the catalogue as a workbook': {
      at: '/stock-search',
      press: ['Export to Excel', (page) => page.getByText('All Categories', { exact: true }).click()],
    },
  },
  safeCloseReports: {
    'see the closes of a safe': { at: '/view-safe?chartID=1002', press: ['Safe Close / Finalize', 'Export Report'] },
  },
  SalesReport: {
    'take all sales as a file': { at: '/finance-select', press: [tile('Sales Dump')] },
    'take the sales of some days': { at: '/dashboard', press: ['Toggle Menu', fillSalesDump, 'Generate Sales Dump'] },
  },
  Settings: { 'see the tickets': { at: '/dashboard', press: [tile('Tickets')], then: /ViewOpenTicket/ } },
  Specail: {
    'put expiring stock on a special': {
      at: '/stock/expiring',
      press: [tickFirst, 'Create Special with Selected (1)'],
      then: /create-special/,
    },
    'put expiring stock on a special from the bell': {
      at: '/dashboard',
      press: ['Expiring stock', 'Add to Special'],
      then: /create-special/,
    },
  },
  vatReports: { 'see the VAT': { at: '/finance-select', press: [tile('VAT Reports')] } },
  viewPurchaseOrder: {
    'delete an order': {
      at: '/supplier-update?id=S012&board=purchase-orders',
      press: [rowButton(/^Edit/), 'Delete'],
      then: deletion,
    },
    'delete a delivery note': { at: '/DeliveryNotes', press: [rowButton(/^View/), 'Delete'], then: deletion },
  },
  ViewAllSafes: {
    'see the safes': { at: '/finance-select', press: [tile('Cash & Accounts')], then: /safe-search/ },
  },
  VoidAll: {
    'delete a quote': { at: '/quotes', press: [rowButton(/^View/), 'Delete'], then: deletion },
    "delete a customer's quote": {
      at: '/debtor-update?id=1004&board=quotes',
      press: [rowButton(/^View/), 'Delete'],
      then: deletion,
    },
  },
}

/** The search for items is sent as a write is, and so is what the client counts of its own use every half a minute. */
const isRead = (method: string, path: string) => method === 'GET' || /\/StockSearch$|\/usage\/record/.test(path)
/**
 * Object.keys ignores the index and array that flatMap also passes. A right listed twice does no
 * harm, since both entries get the same value when the group is built. A right absent from
 * permissions would be missing from the cashier's group instead of being 0 there.
 */
const everyRight = Object.values(permissions).flatMap(Object.keys)

// The inner key completes the title, so it has to read on after "nobody can": 'create an item'
// under addStock gives "without addStock nobody can create an item until…". With the right in the
// title too, two rights may use the same inner key.
for (const [right, steps] of Object.entries(guarded))
  for (const [name, { at, press: presses, then }] of Object.entries(steps))
    test(`without ${right} nobody can ${name} until a supervisor with that right agrees`, async ({
      page,
      signIn,
      demo,
    }) => {
      // For GRV the cashier gets GRV: 0 and 1 for all the others, so no other right can stop the
      // presses on their way. The supervisor holds GRV alone, which shows that this one right is
      // enough to agree. The test relies on employee 105 being in the first group and the PIN used
      // below belonging to the second.
      const groups = [
        { GroupName: 'Cashier', ...Object.fromEntries(everyRight.map((key) => [key, Number(key !== right)])) },
        { GroupName: 'Supervisor', [right]: 1 },
      ]
      await signIn({ employee: '105' })
      // Runs at every page load, before the page's own scripts, so the second goto starts with
      // these groups as well. The script in signedIn writes the same key only while no account is
      // stored.
      await page.addInitScript(
        (kept) => localStorage.setItem('preferences.allSecurities', kept),
        JSON.stringify(groups),
      )
      // The server's answer equals what is stored, so the right stays withheld whichever of the
      // two the client goes by.
      await demo.behave({ path: 'empsecurity', reply: groups })
      // The demo has no warnings, and no other invoices.
      await demo.behave({ path: /stores\/\w+\/health$/, reply: { yellowCount: 1 } })
      // Set for all tests, though only single entries look at them: the count of 1 above belongs
      // to 'Store Warnings (1)', and this invoice gives the supplier's invoices a first row to
      // press Delete in.
      await demo.behave({ path: 'otherInvoices', reply: [{ orderNum: 1, description: 'Cold room rent', Total: 900 }] })

      // Compares which paths were written to, not how often: two requests to one path count once.
      // Reads become an empty list, which flatMap drops.
      const written = async () =>
        new Set((await demo.received('')).flatMap(({ method, path }) => (isRead(method, path) ? [] : path)))
      // Hidden dialogs that remain in the page must not count as shown. The locator is looked up
      // afresh at each use, so it can be made before the page is opened.
      const told = page.locator('[role=dialog], [role=alertdialog], .toast').filter({ visible: true })
      // Answers for this very moment and does not wait. A check for false therefore needs a
      // settled page first, and a check for true has to be polled.
      const isDone = async () => {
        // The test's own page is one of them: 1 > 1 is false, and a new window makes it 2 > 1.
        if (!then) return page.context().pages().length > 1
        // The type decides where to look: a string is sought in dialogs and notices, a pattern in
        // the address.
        return typeof then === 'string' ? (await told.getByText(then).count()) > 0 : then.test(page.url())
      }
      // Leaves the question open for the caller to cancel or answer. As the question is looked up
      // by right, one for a different right fails here.
      async function take() {
        for (const one of presses) await (typeof one === 'string' ? press(page, one) : one(page))
        await expect(refusal(page, right)).toBeVisible()
      }

      await page.goto(at)
      // Requests of the opening screen have to be in before they are counted, or they would later
      // look like writes of the step.
      await settled(page)
      // Some reads are sent as writes are, but all of them when the screen opens.
      const opening = await written()
      await take()
      await press(page, 'Cancel')
      // Gives a wrongly continued step time to show, since the next two checks look only once.
      await settled(page)
      expect(await isDone(), 'done without the right').toBe(false)
      // Covers the presses before the question too: they may not write to a new path either.
      expect(await written()).toEqual(opening)

      // What was changed the first time is offered again.
      const unfinished = page.getByRole('alertdialog', { name: 'Go on with these changes?' })
      // Playwright calls this when the dialog gets in the way of an action, so steps that leave no
      // changes behind need no case of their own.
      await page.addLocatorHandler(unfinished, () => press(page, 'Start Anew'))
      await page.goto(at)
      await take()
      // Nothing is pressed again afterwards: the client has to carry on with the interrupted step
      // by itself.
      await authorize(page, '2345')
      await expect.poll(isDone, 'done with the right').toBe(true)
    })
