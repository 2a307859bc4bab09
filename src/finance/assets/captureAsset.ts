import { mdiTruckPlusOutline } from '@mdi/js'
import { openDialog } from '@/core/dialogs/dialogs'
import { showSuccess } from '@/core/messages/messages'
import { dispatch } from '@/store/store'
import type { Tile } from '@/shared/tiles/TileMenu.vue'
import AssetDialog from './AssetDialog.vue'

export const captureAssetTile: Tile = {
  label: 'Capture Fixed Asset',
  text: 'Pay for a vehicle, a fridge, a till',
  icon: mdiTruckPlusOutline,
  run: () => captureAsset({ isBrief: true }),
}

/** Opens the capture of a purchase. Answers whether it was booked. What was typed outlives a closed dialog. */
export async function captureAsset(form: { isBrief: boolean }): Promise<boolean> {
  await dispatch('requireTaxLabels')
  if (!(await openDialog(AssetDialog, form, { keep: true }))) return false
  showSuccess('Payment Successful')
  return true
}
