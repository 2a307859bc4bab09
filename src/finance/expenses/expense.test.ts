import { expect, it } from 'vitest'
import { emptyExpense, expenseToSend } from './expense'

it('sends one amount for an expense without VAT, and the time with its seconds', () => {
  const expense = { ...emptyExpense(), inclusive: 250.5, exclusive: 215.95, date: '2025-03-04T09:05' }
  expect(expenseToSend({ ...expense, hasVat: false })).toMatchObject({
    InclAmount: 250.5,
    ExclAmout: 250.5,
    SupID: null,
    date: '2025-03-04 09:05:00',
  })
  expect(expenseToSend(expense)).toMatchObject({ InclAmount: 250.5, ExclAmout: 215.95 })
})
