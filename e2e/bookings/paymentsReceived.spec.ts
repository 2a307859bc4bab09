/*
 * Describes money that comes in or goes out at the payments pages: a customer's payment, a
 * cash-out and the approval of a proof of payment. Two of them can't name their result in advance,
 * so fill stores a text of the page in before, and lost.shows waits until the page shows another.
 * For that, fill must have run first in the same module.
 */
import { choose, press, typeOver } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

const balance = (page: Page) => page.getByRole('region', { name: 'Customer' }).getByText(/^K /)
const pendingProofs = (page: Page) => page.getByRole('tab', { name: 'Pending Payments' })
/**
 * Shared by two bookings, with a balance in one and a tab's caption in the other. Each fill sets
 * it anew, so neither sees the other's value.
 */
let before = ''

booking("a customer's payment", {
  write: /makePayment/,
  sends: { debId: '1002', PayedAmount: '250', PaidFrom: 'Main Safe', User: 'Chanda' },
  async fill(page) {
    await page.goto('/RecievePayment?id=1002')
    // Has to be read before the payment is sent, or there would be no old balance to compare with.
    before = await balance(page).innerText()
    await typeOver(page.getByLabel('Payment Amount'), '250')
    await choose(page, 'Payment Method / Account', 'Main Safe')
    await page.getByLabel('Payment Description').fill('October')
  },
  button: (page) => page.getByRole('button', { name: 'Process Payment' }),
  // A message with an OK button has to be closed first. Only then is the amount checked, so this
  // check also changes the page.
  async isKept(page) {
    await press(page, 'OK')
    await expect(page.getByLabel('Payment Amount')).toHaveValue('250')
  },
  success: 'Payment Successful',
  colleagueWasFirst: null,
  lost: {
    // Escape closes what is open over the form. The negated check is retried until the balance
    // differs from the one stored in fill, and the amount must still be there.
    async shows(page) {
      await page.keyboard.press('Escape')
      await expect(balance(page)).not.toHaveText(before)
      await expect(page.getByLabel('Payment Amount')).toHaveValue('250')
    },
    again: 'found',
  },
})

// Runs in the session of another employee, so Natasha is expected as the user and not Chanda. The
// phone number stays text, which keeps its leading 0, while the amount becomes the number 80.
booking('a cash-out', {
  session: { employee: '106' },
  write: /payment\/incoming/,
  sends: { cell: '0977123456', amount: 80, otp: '123456', user: 'Natasha' },
  async fill(page) {
    await page.goto('/RecievePayment')
    await page.getByLabel('Customer Phone Number').fill('0977123456')
    await typeOver(page.getByLabel('Withdrawal Amount'), '80')
    await page.getByLabel('Customer OTP').fill('123456')
    await page.getByLabel('Reason for Transaction').fill('Groceries')
  },
  button: (page) => page.getByRole('button', { name: 'Process Transaction' }),
  isKept: (page) => expect(page.getByLabel('Customer OTP')).toHaveValue('123456'),
  success: /Transaction ID: TX\d+/,
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Customer OTP')).toHaveValue('123456'), again: 'asks' },
})

booking('a proof of payment', {
  write: /approvePOP/,
  sends: { paymentMethod: 'Bank Account', user: 'Chanda' },
  async fill(page) {
    await page.goto('/pointOfPayment')
    // The caption must hold its count before it is stored. If it were read too early, the count's
    // mere arrival would pass for a change in lost.shows.
    await expect(pendingProofs(page)).toContainText(/\d/)
    before = await pendingProofs(page).innerText()
    // The list may offer several proofs, and a click needs a single match, so the first is taken.
    await page
      .getByRole('button', { name: /^Approve/ })
      .first()
      .click()
    await choose(page, 'Payment Method', 'Bank Account')
    await press(page, 'OK')
  },
  button: (page) => page.getByRole('button', { name: 'Yes' }),
  // This text belongs to the question that Yes answers, so it shows that the question is still
  // open with the chosen account.
  isKept: (page) => expect(page.getByText('into Bank Account')).toBeVisible(),
  success: 'POP approved successfully',
  colleagueWasFirst: /Payment \S+ isn't in this list any more/,
  lost: { shows: (page) => expect(pendingProofs(page)).not.toHaveText(before), again: 'told' },
})
