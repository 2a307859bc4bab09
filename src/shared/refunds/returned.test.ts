/*
 * Checks how credit note numbers are parsed and how the quantities they took back are spread over
 * an invoice's lines. Two tables do this with made-up values, and a further test credits an
 * invoice in the demo data and reads it back through the store.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { accountsOf } from '@demo/sales/customerAccounts.data'
import { creditNoteNumbers, readReturned, returnedNote, returnedOf } from './returned'

const { world } = useDemo()

// The empty entry and the trailing comma each leave an empty piece, which has to be dropped.
test.each([[[11, '12', '']], ['[11,12]'], ['["11", "12"]'], ['"11, 12"'], [' 11 , 12,'], ['[11, 12']])(
  'credit notes sent as %j',
  (sent) => expect(creditNoteNumbers(sent)).toEqual(['11', '12']),
)

test.each([
  ['nothing', [], [0, 0, 0]],
  ['one of five', [{ Plu: '100', Qty: -1 }], [1, 0, 0]],
  ['a product on two lines, in their order', [{ PLU: ' 100 ', Qty: '-6' }], [5, 1, 0]],
  [
    'twice some of it',
    [
      { Plu: '7', Qty: -0.4 },
      { Plu: '7', Qty: -0.2 },
    ],
    [0, 0, 0.6],
  ],
  ['the second line of a product', [{ Plu: '100', Qty: -2, saleline: 52 }], [0, 2, 0]],
  ['more than was sold', [{ Plu: '7', Qty: -9 }], [0, 0, 1.5]],
])('%s went back', (_what, items, quantities) => {
  // Six of product 100 fill the first line with 5 and leave 1 for the second, but `saleline` 52
  // sends 2 straight to the second. Nine of product 7 stop at the 1.5 sold.
  const sold = [
    { Plu: '100', Qty: 5 },
    { plu: '100', Qty: 2, saleline: '52' },
    { Plu: '7', Qty: '1.5' },
  ]
  expect(returnedOf(sold, { creditNotes: [], items })).toEqual(quantities)
})

test('what was credited of an invoice is found, whatever the period of the lists', async () => {
  const accounts = accountsOf(world.storeOf(undefined))
  const invoice = accounts.sales.rows.find((sale) => !sale.credits && !accounts.creditNotesOf(sale).length)!
  expect(await readReturned(invoice.InvNum, invoice.date)).toEqual({ creditNotes: [], items: [] })
  const [line] = invoice.items
  const note = accounts.credit(invoice, { user: 'Chanda' }, new Map([[line!.id, 1]]))!
  const returned = await readReturned(invoice.InvNum, invoice.date)
  expect(returned.creditNotes).toEqual([note.InvNum])
  expect(returnedOf([{ ...line }], returned)).toEqual([1])
})

test('an invoice that was credited whole has nothing left to credit, and its note promises none', () => {
  expect(returnedNote({ creditNotes: ['7'], items: [] })).not.toContain('can still be credited')
})
