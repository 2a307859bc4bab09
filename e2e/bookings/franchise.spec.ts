import { choose } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

booking('a transfer of funds between branches', {
  write: /move-money-to-branch/,
  sends: {
    fromStoreDB: 'mulonga_kabwata',
    fromChartId: 1001,
    toStoreDB: 'mulonga_ndola',
    toChartId: 1101,
    amount: 500,
    user: 'Chanda',
  },
  async fill(page) {
    await page.goto('/franchise/funds')
    await choose(page, 'From Store', 'Kabwata')
    await choose(page, 'From Chart ID', 'Main Safe')
    await choose(page, 'To Store', 'Ndola')
    await choose(page, 'To Chart ID', 'Bank Account')
    await choose(page, 'User', 'Chanda')
    await page.getByLabel('Amount').fill('500')
  },
  button: (page) => page.getByRole('button', { name: 'Transfer', exact: true }),
  isKept: (page) => expect(page.getByLabel('Amount')).toHaveValue(/^500/),
  success: 'Move successfull!',
})

booking('a run of a stock template', {
  write: /templates\/.*\/apply$/,
  sends: { dryRun: false, includePrices: true, includeTaxRates: false },
  async fill(page) {
    await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
    await page.getByLabel('Include Prices').check()
  },
  button: (page) => page.getByRole('button', { name: 'Apply Template' }),
  isKept: (page) => expect(page.getByLabel('Include Prices')).toBeChecked(),
  success: 'Template applied successfully',
  alsoTold: 'Template applied. Click',
})

booking('a quick link', {
  write: /quick-link\/link/,
  sends: { itemIds: [expect.any(String)], storeIds: ['mulonga_ndola'] },
  async fill(page) {
    await page.goto('/franchise/quick-link')
    await page.getByRole('row').getByRole('checkbox').nth(1).check()
    await page.getByRole('checkbox', { name: 'Mulonga Fresh Ndola' }).check()
  },
  button: (page) => page.getByRole('button', { name: 'Link to Branches' }),
  isKept: (page) => expect(page.getByText('1 item selected')).toBeVisible(),
  success: 'Successfully linked',
})
