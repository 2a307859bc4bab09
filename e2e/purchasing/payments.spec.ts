/*
 * Checks what is proposed for payment once something was already paid, sent for approval or
 * returned. The tests build that past through the pages themselves: they save or finalise
 * deliveries, pay on account or from an order, and send goods back. The number the backend gives a
 * delivery is handed on from step to step, to resume it, return it or find its row. The payment
 * window is then opened and read for the amounts taken off, the sum still proposed and the
 * warnings before paying twice. Two helpers leave the question about paying open, so the caller
 * has to answer it.
 */
import { subDays } from 'date-fns'
import { toFormValue } from '../../src/core/values/dates.ts'
import { answer, beginDelivery, capture, press, purchasesIn, receive, startScanning } from '../areaSteps/receiving.ts'
import { fillPayment, openSupplier } from '../areaSteps/suppliers.ts'
import { button, choose, dialog, field, figureIn, rows, told, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const [first, second] = purchasesIn().listed('S004')
const payment = (page: Page) => dialog(page, 'Make GRV Payment')

/** Saves or finalises what was captured, and answers with its number. */
async function send(page: Page, name: 'Save GRV' | 'Finalize GRV', isWhole = false) {
  // Listening starts before the press so that a quick reply isn't missed. Saving and finalising
  // are answered from different addresses, and either will do.
  const sent = page.waitForResponse(/currentgrv|CreateGRV/)
  await press(page, name)
  // This question comes before anything is sent when a return still has its full quantities, so
  // the reply can't be awaited until it is answered.
  if (isWhole) await answer(page, 'Does all of this go back?', 'Send It Back')
  const number = String(await (await sent).json())
  await answer(page, 'Do you want to Print GRV?', 'No')
  return number
}

/**
 * Leaves the delivery unpaid and returns its number. The default quantity of 5 is relied on
 * further down, where 4 of 5 have gone back.
 */
async function deliver(page: Page, invoice: string, { PLU }: { PLU: string }, quantity = 5) {
  await beginDelivery(page)
  await receive(page, PLU, quantity)
  await typeOver(field(page, 'Supplier Invoice No.'), invoice)
  const number = await send(page, 'Finalize GRV')
  await answer(page, 'Pay for GRV?', 'No')
  return number
}

async function openPayment(page: Page, supplier: string, number: string) {
  await openSupplier(page, supplier)
  await rows(page, number).getByRole('button', { name: /^Pay/ }).click()
  await answer(page, 'Pay for GRV?', 'Yes')
}

/**
 * Both addresses are tied to supplier S004, so they fit only deliveries made for that one.
 */
const returnOf = (number: string) => `/stock-receive-items?isGRV=true&isRefund=true&supplier=S004&grvNumber=${number}`
const saved = (number: string) => `/resume-saved-grv?isGRV=true&supplier=S004&savedGrv=${number}`

async function openOrder(page: Page) {
  await page.goto('/view-purchase-orders')
  await button(page, 'Last 7 Days').click()
  await rows(page, 'Import order').getByRole('button', { name: 'View More' }).click()
}

/**
 * Ends with the question about paying still open, for the caller to answer.
 */
async function receiveOrder(page: Page) {
  await openOrder(page)
  await press(page, 'GRV')
  await field(page, 'Supplier Invoice No.').fill('IMP-1')
  return send(page, 'Finalize GRV')
}

test('of a saved delivery that was paid and goes on the next day, only what came on top is still to be paid', async ({
  page,
  signIn,
}) => {
  await signIn()
  await beginDelivery(page)
  await receive(page, first!.PLU, 4)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-9')
  const number = await send(page, 'Save GRV')
  await page.goto('/central-grv-management')
  await rows(page, number).getByRole('button', { name: 'Pay' }).click()
  await answer(page, 'Pay for GRV?', 'Yes')
  // Kept as the amount for the first item alone, to be compared with the remainder at the end.
  const paid = await field(page, 'Payment Amount').inputValue()
  await press(page, 'Make Payment')
  await told(page, 'Payment Successful')

  await page.goto(saved(number))
  await startScanning(page)
  await receive(page, second!.PLU, 1)
  await send(page, 'Save GRV')
  // The clock moves on by 24 hours, so the delivery is finalised on a later date than its payment.
  await page.clock.setFixedTime(Date.now() + 24 * 60 * 60_000)
  await page.goto(saved(number))
  await expect(rows(page)).toHaveCount(2)
  await send(page, 'Finalize GRV')
  await answer(page, 'Pay for GRV?', 'Yes')
  await expect(payment(page).getByRole('row', { name: `GRV ${number}` })).toContainText('taken off')
  await expect(payment(page)).toContainText(/Paid before/)
  // One piece of the second item has to cost less than four of the first. Had the payment not been
  // taken off, the full amount would exceed what was paid.
  expect(Number(await field(page, 'Payment Amount').inputValue())).toBeLessThan(Number(paid))
})

test('an invoice that was paid at the door, before its goods were entered, is not paid again', async ({
  page,
  signIn,
}) => {
  await signIn()
  await openSupplier(page, 'S004', 'payments')
  await button(page, 'Standard Payment').click()
  await fillPayment(page, '20', 'Bank Account')
  const day = (await field(page, 'Payment Date').inputValue()).slice(0, 10)
  // Midnight puts the payment ahead of the delivery, which is entered later on the same day.
  await field(page, 'Payment Date').fill(`${day}T00:00`)
  await press(page, 'Submit')
  await told(page, 'Payment Successful')
  await capture(page)
  const number = await send(page, 'Finalize GRV')
  await answer(page, 'Pay for GRV?', 'No')

  await openPayment(page, 'S004', number)
  await expect(payment(page)).toContainText(/Paid before\s*K -20/)
})

/** Pays the supplier on account, under the number INV-77, some days ago. */
async function payInvoice(page: Page, amount: string, daysAgo = 0) {
  await openSupplier(page, 'S004', 'payments')
  await button(page, 'Standard Payment').click()
  await fillPayment(page, amount, 'Bank Account')
  // The days are counted back from the date the form proposes, so the page's own clock decides and
  // not the test runner's.
  const now = new Date(await field(page, 'Payment Date').inputValue())
  await field(page, 'Payment Date').fill(toFormValue(subDays(now, daysAgo)))
  await press(page, 'Submit')
  await told(page, 'Payment Successful')
}

test('of an invoice that came in two deliveries, the second is still to be paid when the first was paid under its number', async ({
  page,
  signIn,
}) => {
  await signIn()
  // Awaited one after the other, so the first item's delivery also gets its number first.
  const numbers = [await deliver(page, 'INV-77', first!), await deliver(page, 'INV-77', second!)] as const
  const proposedFor = async (number: string) => {
    await openPayment(page, 'S004', number)
    return field(page, 'Payment Amount').inputValue()
  }
  // Both amounts are read before anything is paid, as the payment may change what is proposed.
  const [one, other] = [await proposedFor(numbers[0]), await proposedFor(numbers[1])]
  await payInvoice(page, one)
  // The payment carries the invoice number of both deliveries but matches the amount of the first.
  // The second must therefore propose as much as before, with the payment listed and not taken
  // off.
  expect(await proposedFor(numbers[1])).toBe(other)
  await expect(payment(page).getByRole('row', { name: 'INV-77, On account' })).not.toContainText('taken off')
  await press(page, 'Make Payment')
  await told(page, 'Payment Successful')
  await openPayment(page, 'S004', numbers[0])
  // With the second delivery paid through its own window, the payment on account settles the
  // first.
  await expect(payment(page)).toContainText('Nothing is left to be paid for this')
})

test('an invoice that was paid in a round amount yesterday, before its goods were entered, is paid again only on purpose', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await beginDelivery(page)
  await receive(page, first!.PLU, 1)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-77')
  // The total is the figure behind the equals sign in the line that sums up the delivery.
  const total = figureIn((await page.getByText(/^GRV Lines/).innerText()).split('=')[1]!)
  // A whole total would equal its rounded amount and prove nothing. With 123.45, for example, 124
  // is paid.
  expect(total % 1).not.toBe(0)
  await payInvoice(page, String(Math.ceil(total)), 1)
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await answer(page, 'Go on with what was captured?', 'Go On')
  await send(page, 'Finalize GRV')
  await answer(page, 'Pay for GRV?', 'Yes')
  // The rounded payment differs from the total, so it isn't taken off by itself; the full amount
  // is proposed and the question comes on sending.
  await expect(field(page, 'Payment Amount')).toHaveValue(String(total))
  await press(page, 'Make Payment')
  await expect(dialog(page, 'Paid before?')).toContainText(`K ${Math.ceil(total)} was booked as "INV-77, On account"`)
  await answer(page, 'Paid before?', "Don't Send")
  expect(await demo.received('makeGRVPayment')).toEqual([])
})

test('a payment that waits for approval counts as paid, and is sent a second time only on purpose', async ({
  page,
  signIn,
}) => {
  // What this employee pays is sent for approval instead of being booked at once, as the messages
  // below show.
  await signIn({ employee: '106' })
  await openOrder(page)
  await press(page, 'Pay')
  await typeOver(field(page, 'Payment Amount'), '12.5')
  await choose(page, 'Payment Method', 'Dollar Account')
  await field(page, 'Payment Reason *').fill('Deposit')
  await choose(page, 'Account Type', 'Bank Transfer')
  await press(page, 'Make Payment')
  await told(page, 'Payment Request Sent for Approval')
  await receiveOrder(page)
  await answer(page, 'Pay for GRV?', 'Yes')
  await expect(payment(page)).toContainText(/Paid before\s*\$ -12.5/)
  await expect(payment(page).getByRole('row', { name: 'sent for approval' })).toContainText('taken off')

  // The same 40 is entered twice. The first goes off for approval, and the second brings up the
  // question though nothing has been approved in between.
  for (const isRepeated of [false, true]) {
    await openSupplier(page, 'S002', 'payments')
    await button(page, 'Mintova').click()
    await fillPayment(page, '40', 'Bank Account')
    await press(page, 'Submit')
    if (isRepeated) await button(dialog(page, 'Paid before?'), "Don't Send").click()
    else await told(page, 'Payment Request Sent for Approval')
  }
})

test("what went back under the supplier's own number, and was saved first, neither goes back nor is paid again", async ({
  page,
  signIn,
}) => {
  await signIn()
  const delivery = await deliver(page, 'INV-9', first!)
  await page.goto(returnOf(delivery))
  await rows(page).getByRole('button', { name: 'Edit' }).click()
  await typeOver(field(page, 'Quantity Received'), '4')
  await page.keyboard.press('Enter')
  await typeOver(field(page, 'Supplier Invoice No.'), 'CN-5')
  // The inner call runs first: the return is saved, and the number it answers with opens it again.
  await page.goto(saved(await send(page, 'Save GRV')))
  // The number typed, CN-5, is added behind the reference to the delivery, which ties the credit
  // to it.
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue(`Credit on INV-9, GRV ${delivery}, CN-5`)
  // It is corrected as it stands on the paper.
  await typeOver(field(page, 'Supplier Invoice No.'), 'CN-6')
  await send(page, 'Finalize GRV')

  await page.goto(returnOf(delivery))
  // Five were delivered and four went back, so the delivery has to remember the return even though
  // it was saved before it was finalised.
  await expect(rows(page, first!.PLU)).toContainText('Returned before: 4 of 5')
  await openPayment(page, 'S004', delivery)
  await expect(payment(page).getByRole('row', { name: `Credit on INV-9, GRV ${delivery}, CN-6` })).toContainText(
    'taken off',
  )
})

test('a saved return is finalised though another delivery came since under the same number', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // Both deliveries bear the number CASH, so the return can be matched to its own only by the
  // delivery's number.
  const delivery = await deliver(page, 'CASH', first!)
  await page.goto(returnOf(delivery))
  // The lines must be there before saving, or the return could go out without them.
  await expect(rows(page)).toHaveCount(1)
  const number = await send(page, 'Save GRV')
  const other = await deliver(page, 'CASH', second!)
  await page.goto(saved(number))
  // No quantity was changed, so everything goes back and the extra question has to be answered.
  await send(page, 'Finalize GRV', true)
  // Two deliveries and one return; saving the return beforehand adds nothing to this count.
  expect(await demo.received('CreateGRV')).toHaveLength(3)

  await openPayment(page, 'S004', other)
  // The return belongs to the first delivery and must not lower what is owed for the second.
  await expect(payment(page)).not.toContainText('taken off')
})

test('the deposit for an order is taken off its delivery, or the window says what it could not read', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openOrder(page)
  await press(page, 'Pay')
  await typeOver(field(page, 'Payment Amount'), '12.5')
  await choose(page, 'Payment Method', 'Dollar Account')
  await press(page, 'Make Payment')
  await told(page, 'Payment Successful')
  const number = await receiveOrder(page)
  await answer(page, 'Pay for GRV?', 'Yes')
  await expect(payment(page)).toContainText(/Paid before\s*\$ -12.5/)

  // Set after the deposit was seen, so that the same delivery is now opened with one of its
  // sources failing. The window has to say so, as an incomplete list could lead to paying too
  // much.
  await demo.behave({ path: /GRV\/\w+\/\d+$/, status: 500 })
  await openPayment(page, 'S013', number)
  await expect(payment(page)).toContainText('Not all that was paid or went back could be read')
})

test('transport that stands on the same invoice, and is booked apart, is named to whoever pays the driver', async ({
  page,
  signIn,
}) => {
  await signIn()
  await beginDelivery(page)
  await receive(page, first!.PLU, 4)
  await press(page, 'Add Expense')
  await choose(page.getByRole('dialog'), 'Expense Account / Category', 'Fuel & Transport')
  await typeOver(field(page, 'Expense Amount'), '150')
  // Enter adds the expense, which the next line confirms.
  await page.keyboard.press('Enter')
  await answer(page, 'Expense Added', 'OK')
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-12')
  await send(page, 'Finalize GRV')
  await answer(page, 'Pay for GRV?', 'Yes')
  // The 150 is named beside the payment for the goods, so whoever pays can see that the transport
  // was booked separately.
  await expect(payment(page)).toContainText('Fuel & Transport: K 150')
})
