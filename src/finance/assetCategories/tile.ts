/*
 * Offers a menu tile that opens the dialog for a new asset account, and gives that dialog the
 * request to save with.
 */
import { mdiOfficeBuildingPlusOutline } from '@mdi/js'
import { openDialog } from '@/core/dialogs/dialogs'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { Tile } from '@/shared/tiles/TileMenu.vue'
import type { CategoryEntry } from '../categories/category'
import AssetCategoryDialog from './AssetCategoryDialog.vue'
import { createAssetCategoryFromMenu } from './requests'

/**
 * Handed over uncalled: the request starts only when the dialog calls this with an entry.
 */
const save = (entry: CategoryEntry) => withFailurePrefix('Error saving asset', createAssetCategoryFromMenu(entry))

export const createAssetCategoryTile: Tile = {
  label: 'Create Fixed Asset',
  text: 'A new account to book assets on',
  icon: mdiOfficeBuildingPlusOutline,
  run: () => openDialog(AssetCategoryDialog, { title: 'Create fixed Asset', save, staysOpen: true }, { keep: true }),
}
