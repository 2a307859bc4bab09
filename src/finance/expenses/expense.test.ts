import { expect, it } from 'vitest'
import { emptyExpense, expenseToSend, withoutVat, withVat } from './expense'

it.each([
  [116, 0.16, 100],
  ['10', 0.16, 8.62],
  ['250.5', undefined, 250.5],
])('takes the VAT out of %s at %s', (amount, rate, expected) => expect(withoutVat(amount, rate)).toBe(expected))

it('adds it again', () => expect(withVat('100.01', 0.16)).toBe(116.01))

it('sends one amount for an expense without VAT, and the time with its seconds', () => {
  const expense = { ...emptyExpense(), inclusive: '250.5', exclusive: 215.95, date: '2025-03-04T09:05' }
  expect(expenseToSend({ ...expense, hasVat: false })).toMatchObject({
    InclAmount: 250.5,
    ExclAmout: 250.5,
    SupID: null,
    date: '2025-03-04 09:05:00',
  })
  expect(expenseToSend(expense)).toMatchObject({ InclAmount: '250.5', ExclAmout: 215.95 })
})
