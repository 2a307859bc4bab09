import { fillExpense } from '../areaSteps/cashBook.ts'
import { fillPayment, openSupplier } from '../areaSteps/suppliers.ts'
import { choose, press, rows } from '../steps.ts'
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

test('a supplier is paid from the safe that the field names', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S013', 'payments')
  await press(page, 'Standard Payment')
  await fillPayment(page, '150', 'Main Safe')
  const safe = page.getByRole('combobox', { name: 'Payment Method' })

  await safe.fill('Dollar Acc')
  await press(page, 'Submit')
  await expect(safe).toBeFocused()
  await expect(safe).toHaveValue('Dollar Acc')
  await page.getByLabel('Payment Reason').focus()
  await expect(page.getByText('Please choose from the list.')).toBeVisible()
  await expect(safe).toHaveCSS('opacity', '1')
  await safe.press('Tab')
  await expect(safe).toHaveValue('Dollar Account')

  // Typed out in full it is chosen already.
  await safe.fill('Main Safe')
  await safe.fill('Dollar Account')
  await press(page, 'Submit')
  await expect.poll(() => demo.received('SupplierPayment')).toMatchObject([{ body: { PaidFrom: 'Dollar Account' } }])
})

test('a filter that offers "All" says so again once it is emptied', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-search')
  const department = page.getByRole('combobox', { name: 'Main Department' })
  await choose(page, 'Main Department', 'Household')
  await department.fill('No such')
  await press(page, 'Search Stock')
  await expect(department).toBeFocused()
  await choose(page, 'Main Department', 'All')
  await expect(department).toHaveValue('All')
  await department.fill('')
  await department.press('Tab')
  await expect(department).toHaveValue('All')
  await press(page, 'Search Stock')
  await expect(rows(page).first()).toBeVisible()
})
