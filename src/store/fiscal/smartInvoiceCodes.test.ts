/*
 * Pins how result codes are read as text or number, including 0, which isn't '000', and the
 * inherited name 'constructor'.
 */
import { expect, it } from 'vitest'
import { getSmartInvoiceResponseInfo } from './smartInvoiceCodes'

it.each([
  ['000', 'success', 200, 'none'],
  [924, 'error', 409, 'retry'],
  ['884', 'error', 400, 'edit'],
  [0, 'unknown', 500, 'none'],
  ['constructor', 'unknown', 500, 'none'],
])('the fiscal service’s code %s is read as %s', (code, status, httpStatus, action) => {
  expect(getSmartInvoiceResponseInfo(code)).toMatchObject({ status, httpStatus, action })
})
