export type Tone = 'info' | 'success' | 'warning' | 'error'
export type ToastPosition = 'top' | 'top-start' | 'top-end' | 'bottom' | 'bottom-start' | 'bottom-end'

export interface ToastRequest {
  message: string
  title?: string
  type?: Tone
  /** Milliseconds until it closes by itself; 0 keeps it until it is closed. */
  duration?: number
  position?: ToastPosition
  showCloseButton?: boolean
  showProgressBar?: boolean
  icon?: boolean
  showLogo?: boolean
  logoPath?: string
  customClass?: string
  onClose?: () => void
  /** Words of the message that are drawn as a link and raise a window event. */
  inlineLink?: { text: string; event: string }
}

export interface QueuedToast extends ToastRequest {
  id: string
}
