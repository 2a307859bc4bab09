/*
 * Adds, edits and deletes categories that are addressed by their path of names, and tells how much
 * of a path still exists. Adding and editing share one dialog, whose level follows from the depth
 * in the path, and both answer the path as it was saved. Lookups go through the categories held in
 * the store, while deletion is dispatched after its questions.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import { showSuccess, throwErr } from '@/core/messages/messages'
import { openTarget } from '@/shared/access/targets'
import CategoryDialog from '@/shared/itemFields/CategoryDialog.vue'
import { categoryName, isSameCategory, type CategoryForm } from '@/store/catalogue/stockCategories'
import { dispatch, getters } from '@/store/store'

/** A category by its names from the main level down: ['Groceries', 'Breakfast']. */
export type CategoryPath = string[]

const levels = ['MainCatName', 'SubCatName', 'SubCatName2'] as const

/** The path as far as the store still has its categories. */
export function existingPart(path: CategoryPath): CategoryPath {
  const exists = (part: CategoryPath) =>
    getters.getCategories.some((row) => part.every((name, depth) => isSameCategory(row[levels[depth]!], name)))
  // Tests each name together with all names above it, so the result is an unbroken beginning: if
  // 'Breakfast' is gone from ['Groceries', 'Breakfast'], ['Groceries'] remains.
  return path.filter((_, depth) => exists(path.slice(0, depth + 1)))
}

/** Answers the new category, or undefined when the dialog was left. */
export function addCategoryBelow(above: CategoryPath): Promise<CategoryPath | undefined> {
  const [MainCatName = '', SubCatName] = above
  // The number of names above is the depth of the new category: none opens the main level, one
  // opens SubCatName.
  return openForm(above.length, { MainCatName, SubCatName })
}

export async function editCategory(path: CategoryPath): Promise<CategoryPath | undefined> {
  // Unlike existingPart, this compares every level, with undefined below the end of the path: the
  // category's own row is wanted, not that of one beneath it.
  const stored = getters.getCategories.find((row) =>
    levels.every((level, depth) => isSameCategory(row[level], path[depth])),
  )
  if (stored) return openForm(path.length - 1, stored)
  await throwErr('An Error Occured \n Please Refresh!')
}

async function openForm(depth: number, category: CategoryForm): Promise<CategoryPath | undefined> {
  const saved = await openDialog(CategoryDialog, { level: levels[depth], category, canTypeCommodity: depth === 0 })
  if (!saved) return
  showSuccess('Success')
  // Read from what was saved, not from what was passed in, so a renamed category comes back under
  // its new name.
  return levels.slice(0, depth + 1).map((level) => categoryName(saved[level]))
}

/** Asks twice, and only "Yes" and "No" of the second question go on. True when the category is gone. */
export async function deleteCategory(path: CategoryPath): Promise<boolean> {
  const name = path.join(' / ')
  const { confirmed } = await ask({
    title: 'Are you sure?',
    text: `${name}\nThis Step cannot be reversed`,
    icon: 'question',
    confirm: 'Yes , Delete it',
    danger: true,
    closeButton: true,
  })
  if (!confirmed) return false
  const { by } = await ask({
    title: 'Archive Products?',
    text: name,
    icon: 'question',
    confirm: 'Yes',
    deny: 'No',
    cancel: false,
    closeButton: true,
  })
  if (by !== 'confirm' && by !== 'deny') return false
  const archiveStock = by === 'confirm'
  // Only archiving the products needs this access. A refusal gives up the whole deletion, not just
  // the archiving.
  if (archiveStock && !(await openTarget({ key: 'deleteCode' }))) return false

  const [mainCategory = '', subCategory = '', sub2Category = ''] = path
  await dispatch('archiveCategory', { mainCategory, subCategory, sub2Category, archiveStock })
  showSuccess('Done')
  return true
}
