/*
 * Browser tests of the pages under /sap, /sage300 and /sage: posting logs, retries, stock and
 * customer lists, sync jobs and CSV exports. Each test signs in, drives the page as a user would,
 * and then checks both what is shown and which requests reached the back end. `demo.behave` sets
 * the reply for a path and `demo.received` lists the requests made to it, so a test can prove that
 * something was sent once or not at all. The locator helpers find a list by its heading, and
 * `heldBack` keeps a request pending while the user does something else.
 */
import { readFile } from 'node:fs/promises'
import type { Locator } from '@playwright/test'
import { choose, notices, press, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The /sage300 tests sign in to this store, and the /sap tests use the default one.
 */
const sageStore = { store: 'mulonga_kabwata' }
/**
 * A string given as `name` matches any part of the heading, whatever its case, so a title must not
 * occur inside another heading of the same page.
 */
const listOf = (page: Page, title: string) =>
  page.locator('section.list').filter({ has: page.getByRole('heading', { name: title }) })
/**
 * A locator is looked up anew at each use, so a test can keep one and go on using it after a
 * filter, a tab change or a reload.
 */
const rowsOf = (page: Page, title: string) => listOf(page, title).locator('[data-row]')

/** The first request to the address is answered only when the function that this returns is called. */
async function heldBack(page: Page, address: RegExp) {
  // The promise runs its callback at once, so `answer` is already the real `resolve` when it is
  // returned; the empty function only satisfies the type.
  let answer = () => {}
  const isTold = new Promise<void>((resolve) => (answer = resolve))
  // With `times: 1` a second request to the same address passes without waiting. `fallback` hands
  // the request on to routes registered earlier instead of straight to the network.
  await page.route(address, (route) => isTold.then(() => route.fallback()), { times: 1 })
  return answer
}

/**
 * Takes a list or a dialog, because both have an Export button and a page may show the two at
 * once.
 */
async function exported(within: Locator) {
  // Waiting starts before the click and is awaited after it; the other way round, a quick download
  // could be over before anybody listens.
  const download = within.page().waitForEvent('download')
  await within.getByRole('button', { name: 'Export' }).click()
  const file = await download
  return { name: file.suggestedFilename(), text: await readFile(await file.path(), 'utf8') }
}

test('failed postings to SAP are filtered, opened and exported', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/sap')
  await expect(page.getByText('SAP Integration: Active')).toBeVisible()
  const recent = rowsOf(page, 'Recent attempts')
  await expect(recent).toHaveCount(50)

  // The list stops at 50 rows, so the page has to say that there are failures it doesn't show.
  await expect(page.getByText(/\d+ failed attempts of this period lie further back/)).toBeVisible()
  // A day without its time is no start of a period, and neither is half a date its end.
  await page.getByLabel('From', { exact: true }).focus()
  // `fill` takes only a whole value, so a half-entered date has to come from single keystrokes.
  await type(page, '01012026')
  await page.getByLabel('To', { exact: true }).focus()
  await expect(page.getByText('Please complete the date and its time, or clear both')).toBeVisible()
  await page.getByLabel('From', { exact: true }).fill('2020-01-01T00:00')
  await page.getByLabel('To', { exact: true }).fill('2099-01-01T00:00')
  await expect(page.getByText(/further back/)).toBeVisible()
  // Counts the queries of the log, to show that an incomplete period sends none and a complete one
  // sends exactly one.
  const summaries = async () => (await demo.received('invoices/summary')).length
  const unchanged = await summaries()
  // Delete leaves To incomplete, so the new From must not be queried yet. The count stays at
  // `unchanged` until To is whole again.
  await page.getByLabel('To', { exact: true }).press('Delete')
  await page.getByLabel('From', { exact: true }).fill('2021-01-01T00:00')
  // It may still be leaving the other field.
  await expect(page.getByText('Please complete the date').last()).toBeVisible()
  expect(await summaries()).toBe(unchanged)
  await page.getByLabel('To', { exact: true }).fill('2099-01-01T00:00')
  await expect.poll(summaries).toBe(unchanged + 1)

  // The anchor and the digit keep out buttons that merely contain the word, such as "Retry All
  // Failed (1)".
  await page.getByRole('button', { name: /^Failed \d/ }).click()
  await expect(recent.filter({ hasNotText: 'FAILED' })).toHaveCount(0)
  const file = await exported(listOf(page, 'Recent attempts'))
  expect(file.name).toBe('sap-invoices-recent.csv')
  // One header line and one line for each row, without a line break at the end: 50 rows make 51
  // parts, and a trailing break would make 52.
  expect(file.text.split('\r\n')).toHaveLength((await recent.count()) + 1)

  await recent.first().click()
  const attempts = page.getByRole('dialog', { name: /Attempts for \d+/ })
  await expect(attempts).toContainText('"code": -5002')
  expect((await exported(attempts)).name).toMatch(/^sap-invoices-\d+-attempts\.csv$/)
  await attempts.getByRole('button', { name: 'Print' }).click()
  // Print asks for a reprint of the invoice. Matching against an array of one also proves that it
  // was asked for only once.
  await expect.poll(() => demo.received('Quotes/mulonga_cairo/invoice')).toMatchObject([{ query: { reprint: 'true' } }])
  await attempts.getByRole('button', { name: 'Close', exact: true }).click()

  // Only the next query fails, so that Retry gets the usual answer.
  await demo.behave({ path: 'invoices/summary', status: 500, reply: { message: 'The log is locked' }, times: 1 })
  // To still holds this same moment, so the period is empty and the retried query finds nothing.
  await page.getByLabel('From', { exact: true }).fill('2099-01-01T00:00')
  await expect(page.getByRole('alert').filter({ hasText: 'The log is locked' })).toBeVisible()
  await page.getByRole('button', { name: 'Retry', exact: true }).click()
  await expect(listOf(page, 'Recent attempts')).toContainText('No attempts found.')
  await expect(page.getByRole('button', { name: 'Total attempts 0' })).toBeVisible()

  // A year of two digits doesn't mean all years.
  const asked = async () => (await demo.received('invoices/summary')).length
  const before = await asked()
  await page.getByLabel('From', { exact: true }).fill('0027-01-01T00:00')
  await page.getByRole('button', { name: 'Refresh', exact: true }).click()
  // Focus returning to the field shows that the refusal has happened, so the count on the next
  // line isn't read too early.
  await expect(page.getByLabel('From', { exact: true })).toBeFocused()
  expect(await asked()).toBe(before)
})

test('items and debtors are compared with SAP, and a sync is found again in the log', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/sap/stock')
  const items = rowsOf(page, 'Stock Items')
  await expect(items.first()).toContainText('From SAP')
  // Both the table and its source column are filled from a single request to the adapter.
  expect(await demo.received('qorvsapapi/items')).toHaveLength(1)
  await choose(page, 'SAP Source', 'Local Only')
  await expect(items.first()).toContainText('Local')
  await expect(items.filter({ hasText: 'From SAP' })).toHaveCount(0)
  expect((await exported(listOf(page, 'Stock Items'))).text).toContain('itemCode,description,category,qty\r\n')

  await page.getByRole('tab', { name: 'Debtors' }).click()
  await page.getByLabel('Search Debtors').fill('garden hotel')
  await expect(rowsOf(page, 'Debtors List')).toHaveCount(1)
  // The dot matches no line break and `$` is the end of the text, so exactly one row may follow
  // the header: the export keeps to the search.
  expect((await exported(listOf(page, 'Debtors List'))).text).toMatch(/SAP Source\r\n.*Lusaka Garden Hotel.*,From SAP$/)

  await page.getByRole('tab', { name: 'Sync Jobs' }).click()
  const log = page.getByRole('log').getByRole('article')
  const job = page.getByRole('group', { name: 'Debtors Sync' })
  await job.getByRole('button', { name: 'Full Sync' }).click()
  // Given an array, `toContainText` accepts further entries beside the matching ones, which is why
  // the count is checked separately below.
  await expect(log).toContainText([/debtors sync \(full\) — saved \d+/])
  // The request itself succeeds here; `success: false` in the reply alone must turn it into an
  // error entry.
  await demo.behave({ path: 'sync/debtors', reply: { success: false, message: 'A run is under way' } })
  await job.getByRole('button', { name: 'Incremental' }).click()
  await expect(log).toHaveCount(2)
  // The log has to survive a reload, with the newest entry first.
  await page.reload()
  await expect(log).toContainText([/Error.*A run is under way/, /debtors sync \(full\)/])
})

test('a long sync is found running and then logged by whoever comes back, and one not sent leaves no trace', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/sap/sync')
  const log = page.getByRole('log').getByRole('article')
  const start = page.getByRole('group', { name: 'Items Sync' }).getByRole('button', { name: 'Full Sync' })
  // Set up before the click, so that the sync is still running while the user leaves the tab and
  // comes back.
  const answer = await heldBack(page, /sync\/items/)
  await start.click()
  await page.getByRole('tab', { name: 'Debtors' }).click()
  await page.getByRole('tab', { name: 'Sync Jobs' }).click()
  // A click would wait until the button is enabled, but a key press doesn't, so this tries to
  // start a second run during the first.
  await start.press('Enter')
  answer()
  // Unlike `toContainText`, `toHaveText` with an array also demands the exact number of entries.
  await expect(log).toHaveText([/items sync \(full\)/])
  expect(await demo.received('sync/items')).toHaveLength(1)

  // The connection breaks without an answer, so the page can't know whether the sync was saved,
  // and must say so.
  await page.route(/sync\/items/, (route) => route.abort('connectionreset'), { times: 1 })
  await start.click()
  await expect(log).toHaveText([/may have been saved/, /items sync/])
  await start.click()
  await press(page, "Don't Send")
  await start.click()
  await press(page, 'Send Again')
  // Three entries for four further clicks and answers: the declined repeat added none, or there
  // would be a fourth.
  await expect(log).toHaveText([/Completed/, /may have been saved/, /items sync/])
})

test('failed postings to Sage 300 are retried, summed up once, and not offered again', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn(sageStore)
  await page.goto('/sage300')
  const retryAll = page.getByRole('button', { name: /Retry All Failed/ })
  // The button carries the number of failures: "Retry All Failed (4)" gives 4.
  const count = Number(/\d+/.exec(await retryAll.innerText())![0])
  const newest = rowsOf(page, 'Recent attempts').filter({ hasText: 'FAILED', has: page.getByRole('button') })
  // The first number in the row's text is the one in the retry address, so the refusal hits this
  // posting alone, and only the first time.
  const path = `sage300/retry/${/\d+/.exec(await newest.first().innerText())![0]}`
  await demo.behave({ path, reply: { success: false, message: 'The period is locked' }, times: 1 })
  await retryAll.click()
  await expect(page.getByText(`${count - 1} retried, 1 failed`)).toBeVisible()
  await expect(page.getByText('The period is locked')).toHaveCount(1)
  await page.getByRole('button', { name: 'Close', exact: true }).click()
  // One Close leaves no notice behind, so the run was summed up in one place and not reported
  // posting by posting.
  await expect(notices(page)).toHaveCount(0)

  await expect(retryAll).toHaveText('Retry All Failed (1)')
  await rowsOf(page, 'Recent attempts').getByRole('button', { name: 'Retry' }).first().click()
  await expect(page.getByText('Invoice retry initiated successfully')).toBeVisible()
  await expect(retryAll).toHaveCount(0)

  // The filter hides the attempts that went through, and shows older failures.
  await page.getByRole('button', { name: /^Failed \d/ }).click()
  await expect(rowsOf(page, 'Recent attempts').filter({ hasNotText: 'FAILED' })).toHaveCount(0)
  await retryAll.click()
  await told(page, /Retry initiated for \d+ invoice/)
  await expect(retryAll).toHaveCount(0)
  const retried = (await demo.received('sage300/retry')).map(({ path }) => path)
  // Subtracting the distinct addresses leaves the repeats: a, b, c, a is 4 - 3 = 1. The refused
  // posting went once with all and once alone.
  expect(retried.length - new Set(retried).size, 'invoices sent twice: the refused one').toBe(1)
})

test('what somebody else has posted since the log was read is not posted again', async ({ page, signIn, demo }) => {
  const retry = (at: Page) => rowsOf(at, 'Recent attempts').getByRole('button', { name: 'Retry' }).first()
  await signIn(sageStore)
  await page.goto('/sage300')
  // The first page must have read its log before the other one posts, or it would not be out of
  // date.
  await expect(retry(page)).toBeEnabled()
  // A page of the same context shares the sign-in.
  const other = await page.context().newPage()
  await other.goto('/sage300')
  await retry(other).click()
  await told(other, 'Invoice retry initiated successfully')
  await retry(page).click()
  await told(page, 'posted or queued meanwhile')
  expect(await demo.received('sage300/retry')).toHaveLength(1)
})

test('while one posting is retried the user goes on, and nothing posts it a second time', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn(sageStore)
  await page.goto('/sage300')
  const retries = rowsOf(page, 'Recent attempts').getByRole('button', { name: 'Retry' })
  // Has to be called again after a change of tabs, before the rows are compared.
  const showFailed = () => page.getByRole('button', { name: /^Failed \d/ }).click()
  await showFailed()
  const first = retries.first()
  const answer = await heldBack(page, /sage300\/retry/)
  await first.click()
  await page.getByRole('tab', { name: 'Sync Jobs' }).click()
  await page.getByRole('tab', { name: 'Invoices' }).click()
  await showFailed()
  await expect(first).toBeDisabled()
  await expect(page.getByRole('button', { name: /Retry All Failed/ })).toBeDisabled()
  // Only the first retry is held back, so this one is answered at once.
  await retries.last().click()
  await told(page, 'Invoice retry initiated successfully')
  // The end of another retry must not release the button of the one still pending.
  await expect(first).toBeDisabled()
  answer()
  // The locator is looked up anew, so this may be the button of the next failed posting if the
  // retried one has left the list.
  await expect(first).toBeEnabled()
  expect(await demo.received('sage300/retry')).toHaveLength(2)
})

test('failed postings can be retried unless the log itself is out of date', async ({ page, signIn, demo }) => {
  const retryAll = page.getByRole('button', { name: /Retry All Failed/ })
  await signIn(sageStore)
  // The top errors are only an extra beside the log, so their failure must not take the retry
  // away.
  await demo.behave({ path: 'top-errors', status: 500, reply: { message: 'Top errors are off' } })
  await page.goto('/sage300')
  await expect(page.getByText('Top errors are off')).toBeVisible()
  await expect(retryAll).toBeEnabled()
  // Without a fresh log nobody knows what is still failed, so the button for all of them has to
  // go.
  await demo.behave({ path: 'invoices/recent', status: 500, reply: { message: 'The log is locked' } })
  await press(page, 'Refresh')
  await expect(retryAll).toHaveCount(0)
})

test('the Sage 300 adapter is searched for a name with an apostrophe, and its log is paged', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn(sageStore)
  await page.goto('/sage300/customers')
  await expect(rowsOf(page, 'Customers List').first()).toBeVisible()
  await expect(page.getByText('Only the first 50 are listed.')).toBeVisible()
  await choose(page, 'Sage 300 Source', 'From Sage 300 Only')
  await page.getByLabel('Search Customers').fill("Bwalya's")
  await page.keyboard.press('Enter')
  // An apostrophe ends a string in an OData filter unless it is doubled, so Bwalya's is sent as
  // 'Bwalya''s'. The query is polled because it leaves some time after the key press.
  await expect
    .poll(async () => (await demo.received('qorvsageapi/customers')).at(-1)?.query)
    .toEqual({
      $top: '50',
      $filter: "substringof('Bwalya''s', customerName)",
    })
  await expect(rowsOf(page, 'Customers List')).toContainText([/Mama Bwalya's Kitchen.*From Sage 300/])

  // The adapter searches names alone, and finds no code.
  await typeOver(page.getByLabel('Search Customers'), '1036')
  await page.keyboard.press('Enter')
  await expect(rowsOf(page, 'Customers List')).toContainText([/1036.*From Sage 300/])
  await page.getByRole('tab', { name: 'Stock/Items' }).click()
  await expect(page.getByText('Only the first 50 are listed.')).toBeVisible()
  await choose(page, 'Sage 300 Source', 'From Sage 300 Only')
  await typeOver(page.getByLabel('Stock Code'), '6001000141711')
  await page.keyboard.press('Enter')
  await expect(rowsOf(page, 'Stock Items')).toContainText([/6001000141711.*From Sage 300/])

  await page.goto('/sage300/logs')
  await expect(page.getByText('Page 1 of 3')).toBeVisible()
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  await choose(page, 'Method', 'POST')
  // Choosing a method goes back to the first page; staying on page 2 would show the end of a
  // shorter log.
  await expect(page.getByText('Page 1 of 2')).toBeVisible()
  await demo.behave({ path: 'qorvsageapi/logs', status: 401, reply: { message: 'The key has expired' } })
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('The key has expired')).toBeVisible()
  // The page number moves only when the next page has arrived, so it still fits the rows on
  // display.
  await expect(page.getByText('Page 1 of 2')).toBeVisible()
})

test('an item that Sage 300 got after its list was read is found there, until the search is reset', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn(sageStore)
  await page.goto('/sage300/stock')
  const items = rowsOf(page, 'Stock Items')
  await expect(items.first()).toContainText('From Sage 300')
  // Set after the first list was read, so the item can only be found by asking the adapter again.
  await demo.behave({ path: 'qorvsageapi/items', reply: [{ itemNumber: 'NEW-1', description: 'Baobab Juice' }] })
  await choose(page, 'Sage 300 Source', 'From Sage 300 Only')
  await page.getByLabel('Item Name').press('Enter')
  await expect(items).toHaveText([/NEW-1.*From Sage 300/])
  // The search brought nothing but an item of the adapter, so this choice leaves no rows and the
  // page asks for a new search.
  await choose(page, 'Sage 300 Source', 'Local Only')
  await expect(page.getByText('Press "Search" to see the items of the store.')).toBeVisible()
  await page.getByRole('button', { name: 'Reset' }).click()
  await expect(page.getByText('Showing 50 items')).toBeVisible()
  // A fraction is cut off and not rounded: 12.7 lists 12 items, not 13.
  await page.getByLabel('Limit').fill('12.7')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Showing 12 items')).toBeVisible()
})

test('a store without the system reads as inactive', async ({ page, signIn, demo }) => {
  await signIn({ store: 'mulonga_ndola' })
  await page.goto('/sage')
  await expect(page.getByText('SAGE Integration: Inactive')).toBeVisible()
  await expect(page.getByText('The current store is not SAGE-registered.')).toBeVisible()
  await page.getByRole('tab', { name: 'Stock/Items' }).click()
  await expect(rowsOf(page, 'Stock Items').first()).toContainText('Local')
  // For an inactive store neither the adapter nor the invoice figures are even asked for.
  expect([await demo.received('sage-adapter'), await demo.received('dashboard/invoices')]).toEqual([[], []])
})

test('a dead look-up and a dead adapter read as failures, not as "Inactive" and "Local"', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.route(/checkSapRegistration/, (route) => route.abort())
  await demo.behave({ path: 'qorvsapapi/items', status: 503 })
  await page.goto('/sap/stock')
  await expect(page.getByText('SAP Integration: Unknown')).toBeVisible()
  await expect(rowsOf(page, 'Stock Items').first()).toBeVisible()
  // The look-up works again from here while the adapter stays down, so the two failures are seen
  // one after the other.
  await page.unroute(/checkSapRegistration/)
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('The items of SAP could not be loaded.')).toBeVisible()
  // Without the adapter's list nobody can tell where an item exists, and "Local" would be a false
  // claim.
  await expect(rowsOf(page, 'Stock Items').first()).toContainText('Unknown')
  // Both failures are told within the page, so no notice may pop up as well.
  await expect(notices(page)).toHaveCount(0)
})
