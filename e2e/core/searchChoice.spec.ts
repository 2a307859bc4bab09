import { fillExpense } from '../areaSteps/cashBook.ts'
import { choose, press, told } from '../steps.ts'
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

test('a press that drops what was typed over a choice sends nothing', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/funds')
  await choose(page, 'From Store', 'Kabwata')
  await choose(page, 'From Chart ID', 'Main Safe')
  await choose(page, 'To Store', 'Ndola')
  await choose(page, 'To Chart ID', 'Bank Account')
  await choose(page, 'User', 'Chanda')
  await page.getByLabel('Amount').fill('500')
  const account = page.getByRole('combobox', { name: 'From Chart ID' }).last()
  await account.fill('Bank')
  await press(page, 'Transfer')
  await told(page, '"Bank" was not chosen')
  await expect(account).toHaveValue('Main Safe')
  await account.fill('Bank')
  await page.getByRole('option', { name: 'Bank Account' }).click()
  await press(page, 'Transfer')
  await expect.poll(() => demo.received('move-money')).toMatchObject([{ body: { fromChartId: 1101 } }])

  // Without a store the template would go to all of them.
  await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
  const stores = page.getByRole('combobox', { name: 'Select Stores (optional)' }).last()
  await stores.fill('Ndola')
  await press(page, 'Apply Template')
  await told(page, '"Ndola" was not chosen')
  expect(await demo.received('/apply')).toEqual([])
  await stores.fill('Ndola')
  await stores.press('Tab')
  await press(page, 'Apply Template')
  await expect.poll(() => demo.received('/apply')).toMatchObject([{ body: { storeIds: [4103] } }])
})
