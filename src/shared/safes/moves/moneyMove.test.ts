/*
 * Checks how a draft becomes the request that is sent: the fee counts only while its switch is on,
 * and a missing amount stops the move.
 */
import { expect, it } from 'vitest'
import { emptyMove, moveToSend } from './moneyMove'

it.each([
  { hasFee: true, fee: 5.5, sent: 5.5 },
  { hasFee: false, fee: 5.5, sent: 0 },
  { hasFee: false, fee: null, sent: 0 },
])('sends a fee of $fee as $sent when its switch is $hasFee', ({ hasFee, fee, sent }) => {
  // The draft keeps its 5.5 when the switch goes off, so it must be sent as 0.
  const move = { ...emptyMove(), from: 'Safe', to: 'Bank', amount: 100.5, reason: 'Banked', hasFee, fee }
  expect(moveToSend(move, '2026-03-05T00:30')).toEqual({
    from: 'Safe',
    to: 'Bank',
    date: '2026-03-05 00:30:00',
    amount: '100.5',
    reason: 'Banked',
    transactionFee: sent,
  })
})

it('sends no move without an amount', () => {
  expect(() => moveToSend(emptyMove(), '2026-03-05T00:30')).toThrow('Please enter the amount.')
})
