import { openDialog } from '@/core/dialogs/dialogs'
import { hardwareBridge } from '@/core/hosts/hardware'
import { showWarning } from '@/core/messages/messages'
import { whyLabelsAreOff } from '@/shared/labels/availability'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'
import PrintLabelModal from './PrintLabelModal.vue'

/** Shelf labels of one item, on a label printer of this workstation. Printers come and go, so it is asked each time. */
export async function printItemLabels(plu: ItemCode): Promise<void> {
  const whyOff = await whyLabelsAreOff()
  if (whyOff) return void showWarning(whyOff)
  const printers = await dispatch('getAllPrinters')
  if (printers.length === 0) return void showWarning('No printers available')

  const usual = await hardwareBridge.getDefaultPosPrinter()
  const job = await openDialog(PrintLabelModal, { printers, usual })
  if (job) await dispatch('getLabelPrintData', { plu, ...job })
}
