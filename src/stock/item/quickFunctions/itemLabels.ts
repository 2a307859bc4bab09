import { openDialog } from '@/core/dialogs/dialogs'
import { hardwareBridge } from '@/core/hosts/hardware'
import { whileLoading } from '@/core/messages/loading'
import { showWarning } from '@/core/messages/messages'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'
import PrintLabelModal from './PrintLabelModal.vue'

/** Shelf labels of one item, on a label printer of this workstation. Printers come and go, so it is asked each time. */
export async function printItemLabels(plu: ItemCode): Promise<void> {
  const { platform, supportedOperations, diagnostics } = await hardwareBridge.getCapabilities()
  if (platform === 'linux' && !supportedOperations?.labelPrintRaster)
    return void showWarning(diagnostics?.printerLoadError || 'Label printing is disabled on this Linux build.')
  const printers = await dispatch('getAllPrinters')
  if (printers.length === 0) return void showWarning('No printers available')

  const job = await openDialog(PrintLabelModal, { printers })
  if (job) await whileLoading(() => dispatch('getLabelPrintData', { plu, ...job }))
}
