/*
 * Drives the real dialog in the demo to see how long typed addresses and notes live. They should
 * survive closing, but end once the document is sent, another document is opened, or the address
 * or opening note on record changes.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { showDialog } from '@/testing/shownDialog'
import { emailDocument } from './emailDocument'

const demo = useDemo()
const statement = { title: 'Send Statement', documentType: 'debtorStatement', id: 7 } as const

test('neither the address nor the note of one document is offered for the next', async () => {
  // Not awaited: the promise settles only when the dialog closes, which the test itself does
  // further down.
  void emailDocument({ title: 'Send Quote 1', documentType: 'quote', id: 1, note: 'Total : K 5' })
  let form = await showDialog('Send Quote 1')
  await form.type('Email 1', 'one@shop.example')
  await form.press('Close')

  void emailDocument({ title: 'Send Quote 2', documentType: 'quote', id: 2 })
  form = await showDialog('Send Quote 2')
  expect([form.field('Email 1').value, form.field('Additional Notes').value]).toEqual(['', ''])
  await form.press('Close')
}, 20_000)

test('what was typed outlives the dialog until it is sent, and never reaches another recipient', async () => {
  async function open(address: string) {
    const isSent = emailDocument({ ...statement, address })
    // The promise travels inside an object because an async function that returned it directly
    // would wait for the dialog to close.
    return { isSent, ...(await showDialog(statement.title)) }
  }
  // The text 'null' in a record counts as no address, so the first row starts empty.
  let form = await open('null')
  expect(form.field('Email 1').value).toBe('')
  await form.type('Email 1', 'one@shop.example')
  await form.type('Additional Notes', 'Overdue')
  await form.press('Close')
  expect(await form.isSent).toBe(false)

  form = await open('null')
  expect([form.field('Email 1').value, form.field('Additional Notes').value]).toEqual(['one@shop.example', 'Overdue'])
  await form.press('Close')

  // Same document and id, but another address on record: what was typed for the first recipient
  // has to give way.
  form = await open(' two@shop.example ')
  await form.press('Submit')
  expect(await form.isSent).toBe(true)
  // Arrays have to match in full here, so the address typed earlier can't have been sent along.
  expect(demo.controls.received.at(-1)?.body).toMatchObject({ emails: ['two@shop.example'], id: 7 })

  // Sending clears the note, while the address comes from the record again.
  form = await open(' two@shop.example ')
  expect([form.field('Email 1').value, form.field('Additional Notes').value]).toEqual(['two@shop.example', ''])
}, 20_000)

test('a note that was added to outlives the dialog while what it begins with stays the same', async () => {
  async function open(note: string) {
    void emailDocument({ title: 'Send Order 1', documentType: 'purchaseOrder', id: 1, note })
    return showDialog('Send Order 1')
  }
  let form = await open('Total : K 5')
  await form.type('Additional Notes', 'Total : K 5. Before eight, please')
  await form.press('Close')
  form = await open('Total : K 5')
  expect(form.field('Additional Notes').value).toBe('Total : K 5. Before eight, please')
  await form.press('Close')
  // With a new total the old note would be wrong, so the new one replaces it together with what
  // was added.
  form = await open('Total : K 6')
  expect(form.field('Additional Notes').value).toBe('Total : K 6')
}, 20_000)
