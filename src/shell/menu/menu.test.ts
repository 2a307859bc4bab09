/*
 * Checks the menus against the rest of the client: their targets against the routes, the other
 * names against the labels, and the search against what people type. The demo supplies the store
 * that decides which entries are shown. Names and labels are plain text, so a renamed screen or
 * entry shows up here.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { routes } from '@/routes'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { findInMenu, loadOtherNames, type MenuEntry } from './menu'
import { officeMenu } from './officeMenu'
import { otherNames } from './otherNames'
import { firstEntries, storeMenu } from './storeMenu'

useDemo()
// Without the other names the search knows labels only, and a case such as "bank" would find
// nothing but the fixed section.
beforeAll(loadOtherNames)

const entriesOf = (sections: typeof storeMenu) => sections.flatMap(({ entries }) => Object.values(entries).flat())
/**
 * Reduces a search result to the labels under each section title; the headings within a section
 * are dropped.
 */
const found = (text: string) =>
  Object.fromEntries(
    findInMenu(storeMenu, text).map(({ title, entries }) => [
      title,
      Object.values(entries)
        .flat()
        .map(({ label }) => label),
    ]),
  )

it('leads only to screens that exist', () => {
  // Two rounds reach routes nested two levels deep. The second round brings the first level in
  // again, which the set absorbs.
  const names = new Set(
    routes
      .flatMap((route) => [route, ...(route.children ?? [])])
      .flatMap((route) => [route, ...(route.children ?? [])])
      .map(({ name }) => name),
  )
  const entries: MenuEntry[] = [
    ...firstEntries,
    ...entriesOf(storeMenu),
    ...Object.values(officeMenu)
      .flat()
      .flatMap((entry) => [entry, ...(entry.entries ?? [])]),
  ]
  // An entry that only runs something adds no target. Screens named in `activeOn` count too, since
  // a wrong name there would merely leave the entry without its highlight.
  const targets = entries.flatMap(({ to, activeOn = [] }) => [...(to ? [to] : []), ...activeOn])
  // Comparing the leftovers with an empty list makes a failure print the wrong names themselves.
  expect(targets.filter((name) => !names.has(name))).toEqual([])
})

it('gives other names only to entries that exist', () => {
  // The search compares these labels in full, so an entry that is relabelled loses its other names
  // until they are changed as well.
  const labels = [...firstEntries, ...entriesOf(storeMenu)].map(({ label }) => label)
  const named = Object.values(otherNames).flat()
  expect(named.filter((label) => !labels.includes(label))).toEqual([])
})

describe('the search', () => {
  // The section is fixed and skips the filter, so it belongs to every result, even that of a text
  // nothing fits.
  const always = { 'Sign Out': ['Download & Update', 'User Logout', 'Switch Store'] }

  // Object keys are compared without regard to order, the labels in each list with it. "Suppliers"
  // is cut to "supplier" before the comparison. "reset acc" leads to "Request Account" because the
  // demo store has no payments account, which hides "Reset Account".
  it.each([
    ['QuickBooks', { 'Add-ons & Integrations': ['Qorv-Accounting'] }],
    [
      '  grv ',
      { 'Reports & Analytics': ['GRV Reports'], 'Stock Management': ['Receive Stock / GRV', 'Central GRV Management'] },
    ],
    ['Receive Stock / GRV', { 'Stock Management': ['Receive Stock / GRV'] }],
    ['shortcuts', { 'Daily Operations': ['Shortcuts'] }],
    ['cash up', { 'Daily Operations': ['Store Cashups'], 'Sales Management': ['Cashup Reports'] }],
    ['till', { 'Daily Operations': ['Edit Float', 'Store Cashups'], 'Sales Management': ['Cashup Reports'] }],
    ['bank', { 'Reports & Analytics': ['Cash & Accounts'], 'Finance & Admin': ['Cash and Accounts'] }],
    ['journal', { 'Finance & Admin': ['Ledger Entries'] }],
    ['exchange rate', { 'Finance & Admin': ['Currency Setup'] }],
    ['stocktake', { 'Daily Operations': ['Stock Take'], 'Stock Management': ['Stock Take'] }],
    [
      'Suppliers',
      {
        'Daily Operations': ['Receive Stock'],
        'Stock Management': ['Receive Stock / GRV'],
        'Supplier Management': ['Create Supplier', 'Edit Supplier'],
      },
    ],
    ['staff', { 'Finance & Admin': ['Create Employee', 'Edit Employee', 'Employee Security'] }],
    ['profit', { 'Reports & Analytics': ['Income Statement'] }],
    ['price', { 'Stock Management': ['Mass Price Edit', 'Mass Stock Update'] }],
    ['category', { 'Stock Management': ['Stock Categories'] }],
    [
      'tax',
      {
        'Reports & Analytics': ['VAT Reports', 'VAT Codes Guide'],
        'Stock Management': ['Mass Stock Update'],
        'Finance & Admin': ['VAT Reports', 'VAT Codes Guide'],
      },
    ],
    ['promotion', { 'Stock Management': ['Specials'] }],
    [
      'label',
      {
        'Daily Operations': ['Edit Stock'],
        'Stock Management': ['Edit Stock Item'],
        'System & Settings': ['System Settings'],
      },
    ],
    ['branch', { 'System & Settings': ['Franchise Management'] }],
    ['printer', { 'System & Settings': ['System Settings'] }],
    ['reset acc', { 'Add-ons & Integrations': ['Request Account'] }],
    [
      'approve',
      { 'Stock Management': ['Purchase Orders', 'Stock Transfer'], 'Customer Management': ['Proof-Of-Payment'] },
    ],
    [
      'approvals',
      { 'Stock Management': ['Purchase Orders', 'Stock Transfer'], 'Customer Management': ['Proof-Of-Payment'] },
    ],
    ['permissions', { 'Finance & Admin': ['Employee Security'] }],
    ['message', { 'System & Settings': ['Franchise Management'] }],
    ['nothing of the kind', {}],
  ])('finds %j', (text, expected) => expect(found(text)).toEqual({ ...expected, ...always }))

  it('leaves out what the store has no key for', async () => {
    // "Debtors" also stands in the label of a customer entry, so only the one section is looked at
    // instead of the whole result.
    expect(found('debtors')).not.toHaveProperty('SAP Integration')
    await dispatch('integrations/sap/fetchSapApiKey')
    expect(found('debtors')).toHaveProperty('SAP Integration', ['Debtors'])
    // None of the three labels contains "sap"; they are found through their other names.
    expect(found('sap')).toHaveProperty('SAP Integration', ['Invoices', 'Stock / Items', 'Debtors'])
  })
})
