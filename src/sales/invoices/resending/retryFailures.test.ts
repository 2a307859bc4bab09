/*
 * Checks the words shown for a failed smart invoice retry, both the short line and the longer
 * detail. Each case sends a reply through the real store action, so the failure has the shape that
 * the two functions meet in use.
 */
import { expect, test } from 'vitest'
import { supportLine } from '@/core/failures/support/support'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { failureDetail, failureLine } from './retryFailures'

const demo = useDemo()
const noRefundNumber = 'Unable to process smart invoice due to missing refund number.'

// Each row holds the status, the reply, the expected line and the expected detail without its
// support line. The fourth is a failure despite status 200, because the reply says success: false.
test.each([
  [
    503,
    'Gateway down',
    "This invoice has not reached ZRA's portal. Please try sending it again later.",
    'Gateway down',
  ],
  [400, { response: { Code: '884', Message: 'Bad TPIN' } }, '884: Bad TPIN', 'ZRA failure Code: 884\nBad TPIN'],
  [
    500,
    { response: { type: 'NullPointerException at getRefundNumber()' } },
    `MISSING_REFUND_NUMBER: ${noRefundNumber} ${supportLine()}`,
    noRefundNumber,
  ],
  [200, { success: false, message: 'Day is closed' }, 'Day is closed', 'Day is closed'],
  [500, {}, 'A server error occurred (HTTP 500). Please try again.', 'An error occurred'],
])('status %d with %j', async (status, reply, line, detail) => {
  demo.controls.behave({ path: 'sendSmartInvoice', status, reply })
  // The catch turns the rejection into a value, so that both functions can read the same failure.
  const failure = await dispatch('retrySmartInvoicesRaw', '1').catch((thrown: unknown) => thrown)
  expect(failureLine(failure)).toBe(line)
  expect(failureDetail(failure)).toBe(`${detail}\n${supportLine()}`)
})

test('a failure without words still says that it is one', () => {
  // With neither a code nor a message, the fixed words are used.
  expect(failureLine({})).toBe('Retry failed')
})
