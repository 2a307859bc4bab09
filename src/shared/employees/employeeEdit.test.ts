/*
 * Checks when the number for sign-in codes moves along with an edited cell number.
 */
import { expect, it } from 'vitest'
import { withCodeNumber } from './employeeEdit'

it.each([
  ['follows a changed cell number', '0971', 'WHATSAPP', '0972'],
  ['follows it while codes go by e-mail too', '0971', 'EMAIL', '0972'],
  ['is given when the method is first chosen', undefined, 'WHATSAPP', '0972'],
  ['stays where it was set apart', '0965', 'WHATSAPP', '0965'],
  ['is not made up for another method', undefined, 'EMAIL', undefined],
] as const)('the number for sign-in codes %s', (_, whatsapp, two_factor_method, sent) => {
  // The cell number goes from 0971 to 0972: a `whatsapp` of 0971 equalled the old one and follows,
  // 0965 didn't and stays.
  const before = { Cell: '0971', whatsapp }
  expect(withCodeNumber({ ...before, Cell: '0972', use2FA: true, two_factor_method }, before).whatsapp).toBe(sent)
})
