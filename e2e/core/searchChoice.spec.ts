import { fillExpense } from '../areaSteps/cashBook.ts'
import { press } from '../steps.ts'
import { expect, test } from '../test.ts'

test('money leaves the account that the field names', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  await fillExpense(page, 'Soap')
  const account = page.getByRole('combobox', { name: 'Payment Method / Account' }).last()
  const supplier = page.getByRole('combobox', { name: 'Supplier' }).last()

  await account.fill('Bank Acc')
  await press(page, 'Submit')
  await expect(account).toBeFocused()
  await expect(account).toHaveValue('Bank Acc')
  await supplier.focus()
  await expect(account).toHaveCSS('opacity', '1')
  await expect(page.getByText('Please choose from the list.')).toBeVisible()
  await account.press('Tab')
  await expect(account).toHaveValue('Bank Account')

  // An optional field too: what nobody chose is not passed over.
  await supplier.fill('Nobody I know')
  await supplier.press('Tab')
  await press(page, 'Submit')
  await expect(supplier).toBeFocused()
  await expect(supplier).toHaveValue('Nobody I know')
  expect(await demo.received('ExpensePayment')).toEqual([])
  await supplier.fill('')

  await press(page, 'Submit')
  await expect.poll(() => demo.received('ExpensePayment')).toMatchObject([{ body: { PaidFrom: 'Bank Account' } }])
})
