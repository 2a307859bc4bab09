/*
 * Describes a tab by its label, route and icon, and builds the invoices tab for a given route.
 */
import { mdiFileDocumentOutline } from '@mdi/js'
import type { PlainRouteName } from '@/core/navigation/destination'

export interface IntegrationTab {
  label: string
  name: PlainRouteName
  icon: string
}

/** Every integration opens on its invoices. */
export const invoicesTab = (name: PlainRouteName): IntegrationTab => ({
  label: 'Invoices',
  name,
  icon: mdiFileDocumentOutline,
})
