import { mdiTruckPlusOutline } from '@mdi/js'
import { openDialog } from '@/core/dialogs/dialogs'
import { dispatch } from '@/store/store'
import type { Tile } from '@/shared/tiles/TileMenu.vue'
import AssetDialog from './AssetDialog.vue'

export const captureAssetTile: Tile = {
  label: 'Capture Fixed Asset',
  text: 'Pay for a vehicle, a fridge, a till',
  icon: mdiTruckPlusOutline,
  run: () => captureAsset({ isBrief: true }),
}

/** Opens the capture of a purchase, and answers its day once it is booked. What was typed outlives a closed dialog. */
export async function captureAsset(form: { isBrief: boolean }): Promise<string | undefined> {
  await dispatch('requireTaxLabels')
  return openDialog(AssetDialog, form, { keep: true })
}
