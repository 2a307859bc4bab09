/*
 * Checks which badges an invoice row gets and which filters a search sends, for stores with no
 * outside systems and for stores with all of them. The rows hold only the fields that matter to a
 * case, hence the cast to a full row.
 */
import { expect, test } from 'vitest'
import type { InvoiceSearchRow } from '@/store/sales/invoices'
import { statusBadges } from './invoiceRows'
import { filtersOf, newSearch } from './invoiceSearch'

const none = { smartInvoice: false, sap: false, sage300: false }
const all = { smartInvoice: true, sap: true, sage300: true }

// The third row has the text '0' as its fiscal flag, which is neither 0 nor 1 and so gives no
// smart invoice badge, while the same text still counts as not posted for Sage 300.
test.each([
  [{ sentToSmartInvoice: 0, creditNoteNumbers: '[]' }, none, []],
  [{ sentToSmartInvoice: 0, isSapInvoice: true }, all, ['Not Smart Invoiced', 'SAP ✓', 'Non-Sage 300']],
  [{ sentToSmartInvoice: '0', isSage300Invoice: '0' }, all, ['Non-SAP', 'Non-Sage 300']],
  [{ sentToSmartInvoice: 1, TotalQty: '-2' }, none, ['Smart Invoiced', 'Refund (Credit Note)']],
  [{ TotalQty: 'many', creditNoteNumbers: [11, 12] }, none, ['Refunded by: 11, 12']],
])('the status of %j', (invoice, systems, texts) => {
  expect(statusBadges(invoice as InvoiceSearchRow, systems).map(({ text }) => text)).toEqual(texts)
})

test('an accounting system is asked for only while the store has it', () => {
  const search = { ...newSearch(), reached: { smartInvoice: 'all', sap: 'no', sage300: 'all' } as const }
  // The trip through JSON drops the undefined filters, so the comparison sees only the keys that
  // would be sent.
  const sent = (systems: typeof all) => JSON.parse(JSON.stringify(filtersOf(search, systems)))
  const always = {
    InvNum: '',
    smartInvoiceNumber: '',
    SaleTotal: null,
    PaymentType: '',
    limit: 10,
    isSmartInvoice: null,
  }
  expect(sent(none)).toEqual(always)
  expect(sent(all)).toEqual({ ...always, isSapInvoice: false })
})
