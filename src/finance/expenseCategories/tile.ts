/*
 * Offers a menu tile that opens the dialog for a new expense account.
 */
import { mdiShapePlusOutline } from '@mdi/js'
import { openDialog } from '@/core/dialogs/dialogs'
import type { Tile } from '@/shared/tiles/TileMenu.vue'
import CreateCategory from './CreateCategory.vue'

export const createExpenseCategoryTile: Tile = {
  label: 'Create Expense Category',
  text: 'A new account to book expenses on',
  icon: mdiShapePlusOutline,
  key: 'invoiceCapture',
  // Unlike the tile for asset accounts, this hands over no `save` function.
  run: () => openDialog(CreateCategory, { confirm: 'create expense category', staysOpen: true }, { keep: true }),
}
