/*
 * Drives the partner screens in a browser: the download of sales, a store's application for an
 * account, and an administrator's change of the login and reset of the password. Each test signs
 * in first and then opens its screen by address. What the screen can't show, such as how many
 * reset codes were asked for, is read from the requests that demo has recorded.
 */
import { readFileSync } from 'node:fs'
import { confirm } from '../areaSteps/cashBook.ts'
import { button, field, refused, told } from '../steps.ts'
import { expect, test } from '../test.ts'

test('partner sales are downloaded, also for a single day', async ({ page, signIn, demo }) => {
  async function download() {
    // Waiting starts before the click and is awaited after it, so that a file that comes at once
    // isn't missed.
    const file = page.waitForEvent('download')
    await button(page, 'Download').click()
    return readFileSync(await (await file).path(), 'utf8').split('\r\n')
  }

  await signIn()
  await page.goto('/TrellanOptions')
  await page.getByLabel('From date').fill('2020-01-01')
  const [headings, sale = ''] = await download()
  expect(headings).toContain('Date,Invoice Number,Total Quantity')
  // A sale's line begins with its date, so its first ten characters, as in 2020-01-31, fill both
  // fields. The period is then that single day, and the same line must come again.
  for (const day of ['From date', 'To date']) await page.getByLabel(day).fill(sale.slice(0, 10))
  expect(await download()).toContain(sale)

  await page.getByLabel('From date').fill('2020-01-01')
  await field(page, 'Limit').fill('2')
  await download()
  await expect(page.getByRole('alert')).toContainText('Only the first 2 are in the file')

  await demo.behave({ path: 'searchSales', status: 503 })
  await button(page, 'Download').click()
  await expect(page.getByText('Failed to download Trellan stats. Please try again.')).toBeVisible()
})

test('a store without an account applies for one', async ({ page, signIn }) => {
  await signIn({ store: 'mulonga_ndola' })
  await page.goto('/TrellanOptions')
  await button(page, /Trellan Signup/).click()
  await field(page, 'Email Address').fill('ndola@mulonga.example')
  // Submit is looked at before each upload, with none, one and two files attached, so that no two
  // of them are enough.
  for (const label of ['NRC:', 'TPIN Certificate:', 'PACRA Certificate:']) {
    await expect(button(page, 'Submit')).toBeDisabled()
    await page
      .getByLabel(label, { exact: true })
      .setInputFiles({ name: 'scan.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })
  }
  await button(page, 'Submit').click()
  await expect(page.getByText('Your application was sent.')).toBeVisible()
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page, 'nothing is lost, so nothing is asked').toHaveURL('/dashboard')
})

test('an administrator changes the partner login, and resets its password with a code', async ({
  page,
  signIn,
  demo,
}) => {
  // The page has to run on this clock from its start, or runFor couldn't run down the countdown
  // below.
  await page.clock.install()
  await signIn({ employee: '101' })
  await page.goto('/UpdateTrellanDetails')
  await button(page, 'Update Account Details').click()
  await field(page, 'Username').fill(' cairo ')
  await confirm(page, 'Update Account').click()
  await refused(page, 'Please fill in both username and password')
  await page.getByLabel('Password', { exact: true }).fill('secret')
  await confirm(page, 'Update Account').click()
  await told(page, 'Account Updated')
  await expect(page.getByText('cairo', { exact: true })).toBeVisible()

  await page.goto('/ResetAccount')
  await field(page, 'Trellan Username').fill('cairo')
  await button(page, 'Submit').click()
  await expect(page.getByText(/Retry after 1\d\d seconds/)).toBeVisible()
  // Two minutes pass at once on the page's clock, after which a code can be asked for again, and
  // the countdown starts anew.
  await page.clock.runFor(120_000)
  await button(page, "Didn't Receive a Code? Resend").click()
  await expect(page.getByText(/Retry after 1\d\d seconds/)).toBeVisible()
  await page.getByLabel('New Trellan Password').fill('another')
  await page.getByLabel('Confirm Password').fill('another')
  await field(page, 'Reset Code').fill('000000')
  await button(page, 'Submit').click()
  await expect(page.getByText('Error: Invalid reset code')).toBeVisible()
  // A code typed with a space in it is taken, too.
  await field(page, 'Reset Code').fill('123 456')
  await page.keyboard.press('Enter')
  await expect(page).not.toHaveURL('/ResetAccount')
  // The first Submit and the resend asked for a code; the two attempts to set the password did
  // not.
  expect(await demo.received('forgotPasswordRequest')).toHaveLength(2)
})
