/*
 * Lists the screens for settings, tickets, help and reports in two groups, `store` and `office`.
 * Each view sits behind a function with a dynamic import, so it isn't loaded until that function
 * is called. Rights and the store marker travel in a screen's `meta`, while a guard is handed over
 * as `beforeEnter`.
 */
import { screen, type Guard } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/**
 * Spread it beside `needs(...)` in one object and only the later `meta` survives, as both fill
 * that key.
 */
const ofStore = { meta: { worksFor: 'store' } } as const
/**
 * The import waits until the guard runs, so this table doesn't pull in the technician code.
 * `SystemAdjustments` names this guard on top of the `Settings` right.
 */
const forTechnicians: Guard = async () => (await import('./advanced/technician')).technicianGuard()

export const settingsRoutes = {
  store: [
    // Settings
    screen('SystemSettings', '/SystemSettings', () => import('./system/SystemSettings.vue'), needs('Settings')),
    screen('SystemAdjustments', '/SystemAdjustments', () => import('./advanced/AdvancedSettings.vue'), {
      ...needs('Settings'),
      beforeEnter: forTechnicians,
    }),
    screen('email-setup', '/email-setup/:mainCustomerID', () => import('./mail/EmailSetupView.vue'), needs('Settings')),
    screen('Labelsetup', '/Labelsetup', () => import('./labels/Labelsetup.vue'), needs('Settings')),
    screen('Shortcuts', '/Shortcuts', () => import('./shortcuts/ShortcutsView.vue'), needs('Settings')),
    screen('updates', '/updates', () => import('./updates/Updates.vue')),

    // Support tickets
    screen('Create-Ticket', '/Ticket', () => import('./tickets/TicketForm.vue'), { alias: '/ticket' }),
    screen('ViewOpenTicket', '/ViewOpenTicket', () => import('./tickets/StoreTickets.vue'), { viewKeys: ['tab'] }),
    screen('ViewClosedTicket', '/ViewClosedTicket', () => import('./tickets/ClosedTickets.vue')),
    screen('TicketDetail', '/ticket/:id', () => import('./tickets/TicketDetails.vue')),

    // Help
    screen('help', '/help', () => import('./help/HelpView.vue')),
  ],
  office: [
    // Reports, messages and statistics
    screen('Reports', '/Reports', () => import('./reports/ReportsMenu.vue')),
    screen('Messages', '/Messages', () => import('./messages/MessagesView.vue'), { ...ofStore, viewKeys: ['tab'] }),
    screen('LoginStats', '/LoginStats', () => import('./reports/LoginStatsView.vue'), ofStore),

    // Support tickets
    screen('Support', '/Support', () => import('./tickets/OfficeTickets.vue'), ofStore),
  ],
}
