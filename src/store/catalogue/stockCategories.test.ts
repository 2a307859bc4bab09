/*
 * Runs the category store through its actions, getters and dialogs against the demo backend, then
 * checks both the list and what was sent. A dialog action is started without awaiting it, because
 * it settles only after confirmDialog has answered its questions; the action itself is awaited
 * last.
 */
import { expect, test } from 'vitest'
import { confirmDialog } from '@/testing/dialogs'
import { useDemo } from '@/testing/demo'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()
const row = (MainCatName: string, SubCatName = '', SubCatName2 = '') => ({
  id: 1,
  MainCatName,
  SubCatName,
  SubCatName2,
})

test('one flat list reads as a tree, whatever the letter case of its names', () => {
  // The three spellings of fruit fold into one main category. The row without a sub name stands
  // for Fruit itself and so adds nothing to the sub categories.
  commit('setCategories', [
    row('fruit'),
    row('FRUIT', 'citrus'),
    row('fruit', 'Berries'),
    row('Fruit', 'CITRUS', 'lemons'),
    row('bakery'),
  ])
  expect(getters.getAllMainCategories).toEqual(['Bakery', 'Fruit'])
  expect(getters.getAllSubCategories('Fruit')).toEqual(['Berries', 'Citrus'])
  expect(getters.getAllSub2Categories('FRUIT', 'citrus')).toEqual(['Lemons'])
})

test('a new category is saved in title case and listed; a refused name keeps the dialog open', async () => {
  const created = dispatch('createStockCategoryDialog')
  const title = 'Create New Stock Category'
  expect(await confirmDialog(title, { name: '' })).toBe('Category name is required')
  expect(await confirmDialog(title, { name: 'bakery', isFranchise: false, isHidden: false })).toBe(
    'Department already exists !',
  )
  await confirmDialog(title, { name: 'pet FOOD', isFranchise: true, isHidden: false })
  await confirmDialog('Success')
  await created
  // toEqual passes over undefined keys, so the id and zra_commodity of a new category need no
  // mention here.
  expect(demo.controls.requests('category/', 'post').at(-1)!.body).toEqual({
    MainCatName: 'Pet Food',
    SubCatName: null,
    SubCatName2: null,
    franchise: true,
    Stock: false,
  })
  expect(getters.getAllMainCategories).toContain('Pet Food')
})

test('a renamed category keeps its levels and items; one that is gone asks to refresh', async () => {
  // The edit dialogs look their row up in the list already held, so it has to be loaded before one
  // is opened.
  await dispatch('getCategories')
  const renamed = dispatch('editMainCategoryDialog', 'BAKERY')
  await confirmDialog('Edit Stock Category', { name: 'Fresh Bakery', isFranchise: true, isHidden: false })
  await confirmDialog('Success')
  await renamed
  expect(getters.getAllSubCategories('Fresh Bakery').length).toBeGreaterThan(0)
  expect(await dispatch('getAllStock', { Department: 'Fresh Bakery' })).not.toHaveLength(0)

  // The rename above moved Bread under Fresh Bakery, so no row matches Bakery any more.
  const gone = dispatch('editSubCategoryDialog', { MainCatName: 'Bakery', SubCatName: 'Bread' })
  await confirmDialog('An Error Occurred')
  await gone
})

test('a name is saved without the blanks at its ends', async () => {
  expect(await dispatch('createUpdateMain', { MainCatName: 'fresh fish ' })).toBe('Fresh Fish')
  expect(getters.getAllMainCategories).toContain('Fresh Fish')
})
