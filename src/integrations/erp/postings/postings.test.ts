/*
 * Checks the pure helpers of the postings (warnings, message texts, CSV) directly, and the two
 * retry functions against the controlled replies of the demo set up by useDemo. The attempts are
 * partial objects cast to the full type, so a field that a case doesn't name is undefined.
 */
import { expect, it } from 'vitest'
import type { InvoicePostAttempt } from '@/store/integrations/invoicePostings'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { attemptColumns, quotedCsv } from './postingExports'
import { retryInvoice, retryInvoices } from './retries'
import { prettyMessage, reasonOf, warningOf } from './postings'

const { controls } = useDemo()

const attempt = (invoiceNumber: string, status: string, attemptNumber?: number, time = '10:00') =>
  ({ invoiceNumber, status, attemptNumber, lastUpdatedAt: `2026-03-01T${time}:09.123Z` }) as InvoicePostAttempt

// Each row sits at a threshold. 10 of 20 is a rate of exactly 0.5 with just enough attempts for an
// error; 19 of 19 has one attempt too few and falls to the warning; 8 of 40 is exactly 0.2. With 9
// attempts the failure rate no longer counts, and only the retry ratio decides, from 0.4.
it.each([
  [20, 10, 0, 'error'],
  [19, 19, 0, 'warning'],
  [40, 8, 0, 'warning'],
  [9, 9, 0.4, 'info'],
  [9, 9, 0.39, undefined],
  [0, 0, 0, undefined],
])(
  '%i attempts, %i failed and a retry ratio of %f give the warning %s',
  (totalAttempts, failedAttempts, retryRatio, type) => {
    // No warning is null, which the optional chaining turns into the undefined of the table.
    expect(warningOf('SAP', { totalAttempts, failedAttempts }, { retryRatio })?.type).toBe(type)
  },
)

it('asks before an invoice may be posted twice, whichever button posts it', async () => {
  controls.behave({ path: 'sage300/retry', reply: { success: true } })
  // Breaks a single request, so that the first posting ends without an answer and it stays open
  // whether the invoice went through.
  controls.behave({ path: 'sage300/retry', breaks: true, times: 1 })
  // Resolves although the reply broke, since retryInvoice tells a failure itself instead of
  // throwing it.
  await retryInvoice('100')
  // Not awaited yet: the batch waits for the dialog, so awaiting it here would keep the
  // confirmation below from being reached.
  const retried = retryInvoices(['100'])
  await confirmDialog('Send it again?')
  await retried
  expect(controls.requests('sage300/retry')).toHaveLength(2)
})

// Text that begins like JSON but can't be parsed comes back as it is, with its marks already
// replaced.
it.each([
  [undefined, ''],
  ['first{EOL}second\\n\\tthird', 'first\nsecond\n\tthird'],
  [' {"a":1}', '{\n  "a": 1\n}'],
  ['{broken{EOL}', '{broken\n'],
])('shows the message %j as %j', (message, pretty) => expect(prettyMessage(message)).toBe(pretty))

// A numeric code is passed over, as the pattern wants a quoted text after "message" or "value".
// Where the message is an object, its inner value is found. The closing quote isn't required, so a
// text that was cut off still gives its reason, with its escapes left undecoded.
it.each([
  [undefined, ''],
  ['Queued{EOL}Waiting', 'Queued Waiting'],
  ['{"error":{"code":-5002,"message":"The posting period is locked"}}', 'The posting period is locked'],
  ['{"error":{"code":-1,"message":{"lang":"en-us","value":"No \\"VAT\\" co', 'No \\"VAT\\" co'],
  ['{"status":500}', '{"status":500}'],
])('names the reason in %j: %s', (message, reason) => expect(reasonOf(message)).toBe(reason))

it('exports each attempt on one line of quoted cells', () => {
  const head = '\uFEFF"Invoice","Attempt#","Type","Status","SAGE Doc","First posted","Last updated","Message"\r\n'
  const row = { ...attempt('7', 'FAILED'), sapDocumentNumber: '55', messagePreview: 'No "VAT"{EOL}code' }
  expect(quotedCsv([], attemptColumns('sage'))).toBe(head)
  expect(quotedCsv([row], attemptColumns('sage'))).toBe(
    `${head}"7","","","FAILED","55","","2026-03-01 10:00:09","No ""VAT"" code"`,
  )
  // A cell that begins with an equals sign gets an apostrophe in front, so that a spreadsheet
  // shows it as text and doesn't calculate it.
  expect(quotedCsv([attempt('=1+1', 'FAILED')], attemptColumns('sage'))).toContain(`"'=1+1"`)
})
