import { settings } from '@/core/requests/settings'

/** Ends messages that only support can help with. */
export const supportLine = () => `Please contact support: ${settings.supportWhatsApp}`
