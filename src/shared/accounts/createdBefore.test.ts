/*
 * Checks when a new account raises the question whether it was created before: by name or by a
 * TPIN that a single account has, within one currency.
 */
import { expect, test } from 'vitest'
import { createdBefore } from './createdBefore'

const bakery = { code: '1021', name: 'Chelstone Bakery', tpin: '1005566778', symbol: 'K' }
const chain = ['1', '2'].map((code) => ({ code, name: `Mill ${code}`, tpin: '1001112223', symbol: 'K' }))
const walkIn = { code: '7', name: 'Walk-in', tpin: '0', symbol: 'K' }

test.each([
  ['the same name in other letters', { name: 'Chelstone  bakery', tpin: '' }, true],
  ['the same TPIN under another name', { name: 'Chelstone Bakery Ltd', tpin: '1005566778' }, true],
  ['another name and TPIN', { name: 'Chelstone Butchery', tpin: '1005566779' }, false],
  ['an account in dollars beside that in kwacha', { name: 'Chelstone Bakery', tpin: '1005566778', symbol: '$' }, false],
  ['a further branch of a chain', { name: 'Mill 3', tpin: '1001112223' }, false],
  ['no TPIN, as others have none', { name: 'Mary', tpin: '0' }, false],
])('%s', (_what, entered, isAsked) => {
  // The bakery is listed twice under one code. Codes are counted, not rows, so its TPIN still
  // belongs to one account, while that of the two mills belongs to none in particular.
  const doubt = createdBefore({ symbol: 'K', ...entered }, [bakery, bakery, ...chain, walkIn])
  expect(doubt?.text.includes('Chelstone Bakery (1021)') ?? false).toBe(isAsked)
})
