import { showWarning } from '@/core/messages/messages'
import { goTo } from '@/core/navigation/router'

/** For a screen that was opened without its supplier. The choice takes its place, so that "back" doesn't return here. */
export async function leaveForSupplierChoice(): Promise<void> {
  showWarning('Please Select A Supplier')
  await goTo({ name: 'stock-received-supplier' }, { replace: true })
}
