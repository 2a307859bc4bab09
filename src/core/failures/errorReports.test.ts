/*
 * Checks that redaction picks values by the name they stand under, inside lists too, and sign-in
 * parameters inside texts.
 */
import { expect, it } from 'vitest'
import { redact } from './errorReports'

it.each(['PIN', 'Password', 'newPassword', 'otp', 'api_key', 'X-API-KEY', 'business_api_key', 'trellan_api_key'])(
  'blanks %s at any depth of a report',
  (name) => {
    // `tpin` stays: the pattern for `pin` matches whole names only.
    expect(redact({ extra: [{ [name]: 'secret', tpin: '1002' }] })).toEqual({
      extra: [{ [name]: '[REDACTED]', tpin: '1002' }],
    })
  },
)

it('blanks the sign-in record of an address', () => {
  expect(redact({ url: 'https://shop.example/?auth=ZGVtbw==&a=1' })).toEqual({
    url: 'https://shop.example/?auth=[REDACTED]&a=1',
  })
})
