/*
 * Checks how a sign-in reply of any shape becomes one fixed result, and how the two request
 * addresses are put together. Each case calls a pure function with literal input, so the order of
 * the cases does not matter.
 */
import { describe, expect, it } from 'vitest'
import { parsePosAuthResponse, posAuthLoginUrl, posAuthVerifyOtpUrl } from './posAuth'

describe('the reply of the employee sign-in', () => {
  it('is valid only when the service said so', () => {
    expect(parsePosAuthResponse({ success: 'true' }).isValid).toBe(true)
    // The number 1 does not count as success here, although `requires2FA` accepts it. A refused
    // reply loses all its fields, so the `empId` 4 comes out as null.
    for (const reply of [null, 'no', {}, { success: 1 }, { success: false, empId: 4 }]) {
      expect(parsePosAuthResponse(reply)).toMatchObject({ isValid: false, requires2FA: false, empId: null })
    }
  })

  it.each([
    [
      { requires2FA: '1', loginAttemptId: '  ' },
      { requires2FA: true, loginAttemptId: null },
    ],
    [
      { requires2FA: 1, loginAttemptId: 77 },
      { requires2FA: true, loginAttemptId: null },
    ],
    [
      { requires2FA: 'no', loginAttemptId: ' a7 ' },
      { requires2FA: false, loginAttemptId: 'a7' },
    ],
    [{ twoFactorExpiresInSeconds: '300' }, { twoFactorExpiresInSeconds: 300 }],
    [{ twoFactorExpiresInSeconds: 0, expiresInSeconds: 9 }, { twoFactorExpiresInSeconds: 0 }],
    [{ twoFactorExpiresInSeconds: 'soon' }, { twoFactorExpiresInSeconds: null }],
    [{ expiresInSeconds: 120 }, { twoFactorExpiresInSeconds: 120 }],
    [
      { empId: 0, sessionId: '' },
      { empId: 0, sessionId: null },
    ],
    [
      { twoFactorMethod: '', channel: 'sms', maskedDestination: '***12' },
      { twoFactorMethod: 'sms', twoFactorDestination: '***12' },
    ],
  ])('%o is read as %o', (reply, expected) => {
    // Without `success: true` each field would be null. Only the fields named in a row are
    // compared.
    expect(parsePosAuthResponse({ success: true, ...reply })).toMatchObject({ isValid: true, ...expected })
  })
})

it('the addresses take the database as one part of the path', () => {
  // The name is trimmed before it is encoded, so the spaces vanish and the slash becomes `%2F`.
  expect(posAuthLoginUrl('https://pos.example/Franchise', ' shop/1 ')).toBe(
    'https://pos.example/Franchise/posAuth/shop%2F1/login',
  )
  expect(posAuthVerifyOtpUrl('https://pos.example/', 'shop')).toBe('https://pos.example/posAuth/shop/verify-otp')
  expect(posAuthLoginUrl(undefined, null)).toBe('/posAuth//login')
})
