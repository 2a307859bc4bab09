import { ToastService } from '@/core/messages/toasts'

/** Told to whoever makes an item a service. */
export function tellStockValue(): void {
  ToastService.info('Note: Non stock items have a stock value of 0', undefined, {
    duration: 5000,
    position: 'top-end',
    showCloseButton: false,
  })
}
