/*
 * Describes five writes on stock transfers for `booking`: two that send, one that changes a sent
 * transfer, and two that answer an incoming one. The address given to `goto` decides which
 * document is opened and in which role. The checks then count lines or read the message, question
 * or reason still on the page. Accepting and rejecting both use transfer 709 from store 4102, so
 * each needs it to be still waiting at the start.
 */
import { press } from '../steps.ts'
import { expect } from '../test.ts'
import { ending, matches, rows, scanLine } from '../areaSteps/transfers.ts'
import { booking } from './booking.ts'

booking('a transfer', {
  write: /inititateTransfer/,
  sends: { storeID: '4102', items: [{ Plu: matches, sendQty: 3 }], user: 'Chanda' },
  async fill(page) {
    await page.goto('/transfer-items?storeID=4102')
    // The quantity is keyed as the text '3' and sent as the number 3. The line then reads "each X
    // 3", which the checks below look for.
    await scanLine(page, matches, '3')
  },
  button: (page) => ending(page, 'Send Stock'),
  isKept: (page) => expect(rows(page, 'each X 3')).toHaveCount(1),
  success: 'Stock Sent Successfully',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(rows(page, 'each X 3')).toHaveCount(1), again: 'asks' },
})

booking('a saved transfer that goes on its way', {
  // Its lines and whether it has left stand in two places, which are asked at once.
  readsBefore: 2,
  write: /inititateTransfer/,
  sends: { storeID: '4102', saleNum: '700', items: [{}, {}, {}, {}] },
  async fill(page) {
    await page.goto('/transfer-items?storeID=4102&documentNumber=700')
    // The four lines must have loaded before anything is sent. The request is expected to carry
    // four items as well, whatever they hold.
    await expect(rows(page)).toHaveCount(4)
  },
  button: (page) => ending(page, 'Send Stock'),
  isKept: (page) => expect(rows(page)).toHaveCount(4),
  success: 'Stock Sent Successfully',
  colleagueWasFirst: 'Transfer 700 has been sent already, by Chanda.',
  lost: { shows: (page) => expect(rows(page)).toHaveCount(4), again: 'told' },
})

booking('a change to a sent transfer', {
  write: /updateSentTransfer/,
  sends: { storeID: '4102', saleNum: '701', total: expect.any(Number) },
  async fill(page) {
    await page.goto('/transfer-items?storeID=4102&documentNumber=701&source=sent&stockSentId=701')
    await scanLine(page, matches, '3')
    // "Update Transfer" is pressed here because it only raises the question. The button that
    // writes is the "Update" inside it.
    await ending(page, 'Update Transfer').click()
  },
  // Names match by part unless told otherwise, so without `exact` this would also find "Update
  // Transfer", and a click on two matches fails.
  button: (page) => page.getByRole('button', { name: 'Update', exact: true }),
  // The bar splits the whole pattern, so either message will do: that the edit lock is still held,
  // or that the change may have been saved.
  isKept: (page) =>
    expect(
      page.getByRole('alert').getByText(/Update failed. The edit lock is still held|may have been saved/),
    ).toBeVisible(),
  success: 'Sent Transfer Updated Successfully',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(rows(page, 'each X 3')).toHaveCount(1), again: 'asks' },
})

booking('an accepted transfer', {
  // Whether it still waits and what it holds by then stand in two places, which are asked at once.
  readsBefore: 2,
  write: /acceptTransferByDocumentNumber/,
  sends: { documentNumber: '709', senderID: '4102', user: 'Chanda' },
  async fill(page) {
    await page.goto('/view-stock-transfer?documentNumber=709&senderID=4102')
    await press(page, 'Accept Transfer')
  },
  button: (page) => page.getByRole('button', { name: 'Yes, Add to Stock!' }),
  // Transfer 709 has three lines, which must still be listed. After a lost answer it is the open
  // question that is looked for instead.
  isKept: (page) => expect(rows(page)).toHaveCount(3),
  success: 'Transfer 709 Accepted',
  colleagueWasFirst: 'Transfer 709 has been accepted or rejected already.',
  lost: { shows: (page) => expect(page.getByRole('alertdialog')).toBeVisible(), again: 'told' },
})

booking('a rejected transfer', {
  write: /rejectTransferByDocumentNumber/,
  sends: { documentNumber: '709', reason: 'Short date' },
  async fill(page) {
    await page.goto('/view-stock-transfer?documentNumber=709&senderID=4102')
    await press(page, 'Reject Transfer')
    await page.getByRole('textbox', { name: 'Reason' }).fill('Short date')
  },
  // The screen's own button and the one in the dialog have the same name. The dialog's comes later
  // in the page, so `last` takes the one that sends the reason.
  button: (page) => page.getByRole('button', { name: 'Reject Transfer' }).last(),
  isKept: (page) => expect(page.getByRole('textbox', { name: 'Reason' })).toHaveValue('Short date'),
  success: 'Transfer 709 Rejected Successfully',
  colleagueWasFirst: 'Transfer 709 has been accepted or rejected already.',
  lost: {
    shows: (page) => expect(page.getByRole('textbox', { name: 'Reason' })).toHaveValue('Short date'),
    again: 'told',
  },
})
