import { comingScreen, screen } from '@/core/navigation/routeTable'

export const settingsRoutes = {
  store: [
    // Settings
    screen('SystemSettings', '/SystemSettings'),
    screen('SystemAdjustments', '/SystemAdjustments'),
    screen('email-setup', '/email-setup/:mainCustomerID'),
    screen('Labelsetup', '/Labelsetup'),
    screen('Shortcuts', '/Shortcuts'),
    screen('updates', '/updates', () => import('./updates/Updates.vue')),

    // Support tickets
    screen('Create-Ticket', '/Ticket', comingScreen, { alias: '/ticket' }),
    screen('ViewOpenTicket', '/ViewOpenTicket'),
    screen('ViewClosedTicket', '/ViewClosedTicket'),
    screen('TicketDetail', '/ticket/:id'),

    // Help
    screen('help', '/help'),
  ],
  office: [
    // Reports, messages and statistics
    screen('Reports', '/Reports'),
    screen('Messages', '/Messages'),
    screen('LoginStats', '/LoginStats'),

    // Support tickets
    screen('Support', '/Support'),
  ],
}
