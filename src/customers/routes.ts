import { screen } from '@/core/navigation/routeTable'

export const customersRoutes = {
  store: [
    // Customers on account
    screen('debtor-search', '/debtor-search', () => import('./debtors/DebtorSearchView.vue')),
    screen('debtor-create', '/debtor-create', () => import('./debtors/CreateDebtorView.vue')),
    screen('debtor-update', '/debtor-update'),

    // Payments received
    screen('RecievePayment', '/RecievePayment'),
    screen('pointOfPayment', '/pointOfPayment'),

    // Lay-bys
    screen('Layby', '/Layby'),
    screen('lay-by-customer', '/lay-by-customer'),

    // Head-office customers
    screen('main-debtors', '/main-debtors'),
    screen('edit-main-debtor', '/edit-main-debtor'),

    // Loyalty
    screen('LoyaltySetup', '/LoyaltySetup'),
    screen('LoyaltyCustomers', '/LoyaltyCustomers'),
    screen('pre-loyalty', '/pre-loyalty'),
    screen('Loyalty', '/Loyalty'),
    screen('DrovixMobileSetup', '/DrovixMobileSetup'),
  ],
}
