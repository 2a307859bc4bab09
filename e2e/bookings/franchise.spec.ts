/*
 * Describes writes made from head office's pages, one booking() call for each. A fill opens its
 * page and brings the form to the point where one click is left, and button finds the control for
 * that click. The pattern in write and the fields in sends tell which request is meant and what it
 * carries. isKept looks for what the user entered, and lost.shows for what the page holds in the
 * lost case. The calls share no state, as each fill starts with a page.goto of its own.
 */
import { button, choose, dialog, rows, typeOver } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

// The form is filled by its labels, while the request carries identifiers: Kabwata becomes
// mulonga_kabwata, its Main Safe becomes 1001, and Ndola's Bank Account becomes 1101. The amount
// is typed as text and expected as the number 500.
booking('a transfer of funds between branches', {
  write: /move-money-to-branch/,
  sends: {
    fromStoreDB: 'mulonga_kabwata',
    fromChartId: 1001,
    toStoreDB: 'mulonga_ndola',
    toChartId: 1101,
    amount: 500,
    user: 'Chanda',
  },
  async fill(page) {
    await page.goto('/franchise/funds')
    await choose(page, 'From Store', 'Kabwata')
    await choose(page, 'From Chart ID', 'Main Safe')
    await choose(page, 'To Store', 'Ndola')
    await choose(page, 'To Chart ID', 'Bank Account')
    await choose(page, 'User', 'Chanda')
    await typeOver(page.getByLabel('Amount'), '500')
  },
  // Without exact, the name would match any button that merely contains "Transfer", and Playwright
  // refuses to click when a locator finds several.
  button: (page) => page.getByRole('button', { name: 'Transfer', exact: true }),
  // Only the start is compared, so a field that formats its value, as in 500.00, passes too.
  isKept: (page) => expect(page.getByLabel('Amount')).toHaveValue(/^500/),
  success: 'Move successfull!',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Amount')).toHaveValue(/^500/), again: 'found' },
})

// Only Include Prices is touched in fill, so includeTaxRates: false rests on the state in which
// the page opens.
booking('a run of a stock template', {
  write: /templates\/.*\/apply$/,
  sends: { dryRun: false, includePrices: true, includeTaxRates: false },
  async fill(page) {
    await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
    // check() leaves a ticked box as it is, so the result doesn't depend on how the box starts
    // out.
    await page.getByLabel('Include Prices').check()
  },
  button: (page) => page.getByRole('button', { name: 'Apply Template' }),
  isKept: (page) => expect(page.getByLabel('Include Prices')).toBeChecked(),
  success: 'Template applied successfully',
  alsoTold: ['Template applied. Click'],
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Include Prices')).toBeChecked(), again: 'asks' },
})

// The item is whichever one fill comes upon, so its id is only checked to be a string, but the
// array must hold exactly one. The branch is fixed: Mulonga Fresh Ndola goes out as mulonga_ndola.
booking('a quick link', {
  write: /quick-link\/link/,
  sends: { itemIds: [expect.any(String)], storeIds: ['mulonga_ndola'] },
  async fill(page) {
    await page.goto('/franchise/quick-link')
    // nth counts from 0, so this is the second checkbox within the rows. It has to select a single
    // item, since isKept waits for "1 item selected".
    await page.getByRole('row').getByRole('checkbox').nth(1).check()
    await page.getByRole('checkbox', { name: 'Mulonga Fresh Ndola' }).check()
  },
  button: (page) => page.getByRole('button', { name: 'Link to Branches' }),
  isKept: (page) => expect(page.getByText('1 item selected')).toBeVisible(),
  success: 'Successfully linked',
  colleagueWasFirst: null,
  lost: {
    // Both must hold at once: the selection is still there, and the first row already shows the
    // link to Ndola that the write made.
    async shows(page) {
      await expect(page.getByText('1 item selected')).toBeVisible()
      await expect(rows(page).first().getByTitle('Ndola: linked')).toBeVisible()
    },
    again: 'asks',
  },
})

// The one case here where a colleague can be first, so it gives the text to expect then. In the
// lost case the customer's row has to leave the Kabwata list.
booking('a customer who moves to another branch', {
  write: /debtor\/franchise\/transfer/,
  sends: { debtorId: expect.any(String) },
  async fill(page) {
    await page.goto('/franchise/customers')
    // The search is kept to the main area, so that a button of the same name elsewhere on the page
    // can't match.
    await page.getByRole('main').getByRole('button', { name: 'Kabwata' }).click()
    await rows(page, 'Chilenje').getByRole('button', { name: 'Transfer' }).click()
    await choose(dialog(page), 'Destination Store', 'Ndola')
  },
  // The row's own button, which opened the dialog, is called Transfer as well. Looking inside the
  // dialog picks the one that submits.
  button: (page) => dialog(page).getByRole('button', { name: 'Transfer' }),
  isKept: (page) => expect(dialog(page).getByRole('combobox', { name: 'Destination Store' })).toHaveValue(/Ndola/),
  success: 'Customer transferred successfully',
  colleagueWasFirst: /has moved to another branch already/,
  lost: { shows: (page) => expect(rows(page, 'Chilenje')).toHaveCount(0), again: 'told' },
})

// Matches the same address as the transfer of funds, but with another body: accounts go by name
// and not by number, and the amount is the text '300' where the transfer sends the number 500.
booking("a move of money from head office's list of safes", {
  write: /move-money-to-branch/,
  sends: { from: 'Main Safe', to: 'Petty Cash', amount: '300', user: 'Chanda' },
  async fill(page) {
    await page.goto('/FranchiseSelectStore')
    await button(page, 'Move Money Between Franchises').click()
    await choose(page, 'Sending Account', 'Main Safe')
    await choose(page, 'Receiving Account', 'Petty Cash')
    await typeOver(page.getByLabel('Amount'), '300')
    await page.getByLabel('Movement Reason').fill('Change for the tills')
    // No user is picked in this form. The name in sends goes with the employee who logs in here.
    await button(page, 'Employee Login').click()
    await page.getByPlaceholder('Password').fill('1234')
    await page.keyboard.press('Enter')
    // Enter only starts the login. Without this wait, Process could be clicked before there is an
    // employee. The same message is listed in alsoTold, because it appears in addition to the one
    // for success.
    await expect(page.getByText('Logged In Successfully')).toBeVisible()
  },
  button: (page) => button(page, 'Process'),
  isKept: (page) => expect(page.getByLabel('Amount')).toHaveValue('300'),
  success: 'Movement Successful',
  alsoTold: ['Logged In Successfully'],
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Amount')).toHaveValue('300'), again: 'asks' },
})

// The email address is filled in fill but isn't among the fields compared. storeRoom: true has no
// field of its own: it follows from the button that opened the dialog.
booking('a store room, with the subscription that it brings', {
  write: /addStoreWithSubscription/,
  sends: { storeName: 'Ndola Depot', storeReference: 'Depot', storeRoom: true },
  async fill(page) {
    await page.goto('/franchise/stores/4103')
    await page.getByRole('main').getByRole('button', { name: 'Create Store Room' }).click()
    await page.getByLabel('Store Name *').fill('Ndola Depot')
    await page.getByLabel('Store Reference Name *').fill('Depot')
    await page.getByLabel('Email Address *').fill('depot@mulonga.example')
  },
  // The button that opens the dialog and the one that submits it have the same name, so the search
  // has to stay inside the dialog.
  button: (page) => button(dialog(page), 'Create Store Room'),
  isKept: (page) => expect(page.getByLabel('Store Name *')).toHaveValue('Ndola Depot'),
  success: 'Store room created successfully',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Store Name *')).toHaveValue('Ndola Depot'), again: 'known' },
})
