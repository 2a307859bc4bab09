/*
 * Drives the templates module through the store's dispatch, commit and getters, with a demo
 * service whose answers single tests override. The main store tests start an action without
 * awaiting it, answer the dialogs it opens and only then await its result. The later tests take a
 * template from creation to deletion and link items to branches. The last two call the API object
 * directly, to pin down how failures and misshapen replies come out.
 */
import { expect, it } from 'vitest'
import { isLoading } from '@/core/messages/loading'
import { toasts } from '@/core/messages/toasts'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { franchiseTemplatesApi } from './franchiseTemplates'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()
// Without a customer id ensureSingleMainStore answers true at once and the actions that go through
// customerOf throw, so it is set before the tests run.
commit('setMainCustomerID', 4100)

/**
 * Ids count down from 12, so the received order is the reverse of the numeric one: stores(true,
 * false, true) gives Main 0 with id 12 and db0, a nameless 11 with db1, and Main 2 with id 10 and
 * db2.
 */
const stores = (...mains: boolean[]) =>
  mains.map((isMainStore, index) => ({
    storeId: 12 - index,
    storeName: isMainStore ? `Main ${index}` : '',
    storeDB: `db${index}`,
    isMainStore,
  }))

it('knows the one main store, by its id when it has no name', async () => {
  // The flags are text here: '0' is a truthy string, so a plain truth test would count Market as a
  // second main store.
  const reply = [
    { storeId: 7, storeName: '', isMainStore: '1' },
    { storeId: 8, storeName: 'Market', isMainStore: '0' },
  ]
  demo.controls.behave({ path: '/stores', reply })
  expect(await dispatch('templatesModule/ensureSingleMainStore')).toBe(true)
  expect(getters['templatesModule/mainStoreName']).toBe(7)
})

it('asks which store is the main one when several are, with the last of them chosen', async () => {
  // Two reads need this reply: the check itself, and the picker, which reads the stores afresh
  // before it asks.
  demo.controls.behave({ path: '/stores', reply: stores(true, false, true), times: 2 })
  const check = dispatch('templatesModule/ensureSingleMainStore')
  const { question } = await dialog('Select Main Store')
  // Loading covers the requests only and has to be over while the user is being asked.
  expect(isLoading.value).toBe(false)
  // Sorted by number the ids run 10, 11, 12, and the last main store among them is 12, although it
  // came first in the reply.
  expect(question.fields![0]).toMatchObject({
    initial: 12,
    options: [
      { title: 'Main 2 (Main)', value: 10 },
      { title: '11', value: 11 },
      { title: 'Main 0 (Main)', value: 12 },
    ],
  })
  await confirmDialog('Select Main Store', { value: 11 })
  expect(await check).toBe(true)
  // Store 11 was built at index 1, so the request goes to db1: the database name is used ahead of
  // the id.
  expect(demo.controls.requests('enableFranchiseUpdating')[0]!.path).toContain('/db1/')
})

it('goes on with the main store that was just set, also when the list can no longer be read', async () => {
  demo.controls.behave({ path: '/stores', breaks: true })
  // These two good replies have to serve the check and the picker, so that the read after the
  // write is the one that breaks. The module then falls back on the chosen store, 10, whose name
  // is Main 2.
  demo.controls.behave({ path: '/stores', reply: stores(true, false, true), times: 2 })
  const check = dispatch('templatesModule/ensureSingleMainStore')
  await confirmDialog('Select Main Store', { value: 10 })
  expect(await check).toBe(true)
  expect(getters['templatesModule/mainStoreName']).toBe('Main 2')
})

it('says why nothing can be done when the choice is left', async () => {
  demo.controls.behave({ path: '/stores', reply: stores(false, false) })
  const check = dispatch('templatesModule/ensureSingleMainStore')
  await leaveDialog('Select Main Store')
  expect((await dialog('Main store required')).question.text).toMatch(/^No main store is set/)
  await leaveDialog('Main store required')
  expect(await check).toBe(false)
})

it('shows a switch in its new position at once, and in its old one when the service refuses', async () => {
  const [template] = await dispatch('templatesModule/fetchList')
  const { templateId: id, isActive } = template!
  // Looks the template up anew each time, because a change replaces the object in the list instead
  // of altering it.
  const shown = () => getters['templatesModule/templates'].find(({ templateId }) => templateId === id)!.isActive

  demo.controls.behave({ path: '/status', status: 400, reply: { message: 'A run is under way' } })
  const change = dispatch('templatesModule/setStatus', { id, isActive: !isActive })
  // Nothing is awaited before this, so it holds only if the new position is committed ahead of the
  // service's answer.
  expect(shown()).toBe(!isActive)
  await expect(change).rejects.toMatchObject({
    message: 'A run is under way',
    status: 400,
    details: { message: 'A run is under way' },
  })
  expect(shown()).toBe(isActive)
})

it('keeps what is known of a template whose switch is answered with little more than its id', async () => {
  const { templateId: id, name } = (await dispatch('templatesModule/fetchList'))[0]!
  // Fills the record held by id, whose name has to survive the short reply below.
  await dispatch('templatesModule/fetchOne', id)
  demo.controls.behave({ path: '/status', reply: { templateId: id, isActive: false }, times: 1 })
  await dispatch('templatesModule/setStatus', { id, isActive: false })
  expect(getters['templatesModule/templateById'](id)).toMatchObject({ name, isActive: false })
})

it('creates, changes, applies and deletes a template', async () => {
  const created = await dispatch('templatesModule/create', {
    name: 'Dairy',
    categoryIds: ['1'],
    franchiseGroupId: 1,
    syncItemSettings: true,
  })
  const id = created.templateId
  await dispatch('templatesModule/update', { id, patch: asCurrent({ name: 'Dairy & Eggs' }) })
  expect(getters['templatesModule/templates'][0]).toMatchObject({ templateId: id, name: 'Dairy & Eggs' })
  expect(getters['templatesModule/templateById'](id)).toMatchObject({ name: 'Dairy & Eggs' })

  const run = await dispatch('templatesModule/applyTemplate', {
    templateId: id,
    payload: { dryRun: true, includePrices: false, includeTaxRates: false },
  })
  expect(await dispatch('templatesModule/fetchRuns', { templateId: id, params: {} })).toMatchObject([
    { runId: run.runId, status: 'RUNNING' },
  ])
  await dispatch('templatesModule/cancelRun', { templateId: id, runId: run.runId! })
  expect(await dispatch('templatesModule/fetchRun', { templateId: id, runId: run.runId! })).toMatchObject({
    status: 'CANCELLED',
  })

  await dispatch('templatesModule/remove', id)
  expect(getters['templatesModule/templateById'](id)).toBeUndefined()
})

it('links items to branches with the case data of another store', async () => {
  const page = await dispatch('templatesModule/fetchMainStoreItems', { search: 'rice' })
  expect(demo.controls.requests('quick-link/items')[0]!.query).toEqual({
    page: '1',
    pageSize: '50',
    search: 'rice',
    categoryMain: '',
    categorySub: '',
    categorySub2: '',
  })
  const itemIds = page!.items!.slice(0, 3).map(({ plu }) => plu)
  const caseLinks = await dispatch('templatesModule/fetchCaseLinks', {
    sourceStoreDb: 'mulonga_cairo',
    itemPlaus: itemIds,
  })
  expect(caseLinks.map(({ itemPlu }) => itemPlu)).toEqual(itemIds)

  await dispatch('templatesModule/linkItemsToBranches', { itemIds, storeIds: ['mulonga_cairo', 'mulonga_ndola'] })
  expect(toasts.at(-1)!.message).toBe('Successfully linked 3 items to 2 branch(es)')
  // The request names no case links, and the body has to say so with an explicit null.
  expect(demo.controls.requests('quick-link/link')[0]!.body).toMatchObject({ caseLinks: null })
  const [status] = await dispatch('templatesModule/fetchItemLinkStatus', itemIds)
  expect(status!.linkedStores).toMatchObject({ mulonga_cairo: true, mulonga_ndola: true })
})

it('fails with status 0 and the words for people when nobody answers', async () => {
  // The slash in the id must be encoded, or this path wouldn't match and the request wouldn't
  // break.
  demo.controls.behave({ path: 'a%2Fb', breaks: true })
  const failure = await franchiseTemplatesApi.getTemplate(4100, 'a/b').catch((error: unknown) => error)
  expect(failure).toMatchObject({
    status: 0,
    details: undefined,
    message: 'Unable to reach the service. Please check your internet connection and try again.',
  })
})

// Each row gives a path, the read, a reply of the wrong shape and what an empty reply means: an
// empty list for the list reads, null for the item page and the single template.
it.each([
  ['/runs', () => franchiseTemplatesApi.listRuns(4100, 'a'), { runs: 2 }, []],
  ['/categories', () => franchiseTemplatesApi.listCategories(4100), 'Not ready', []],
  ['quick-link/status', () => franchiseTemplatesApi.getItemLinkStatus(4100, ['1']), 'Not ready', []],
  ['quick-link/items', () => franchiseTemplatesApi.getMainStoreItems(4100), 'Not ready', null],
  ['templates/a', () => franchiseTemplatesApi.getTemplate(4100, 'a'), ['a'], null],
])('takes an empty reply of %s for "none", but not one of another shape', async (path, read, reply, none) => {
  demo.controls.behave({ path, reply: '', times: 1 })
  expect(await read()).toEqual(none)
  demo.controls.behave({ path, reply, times: 1 })
  await expect(read()).rejects.toThrow('could not be read')
})
