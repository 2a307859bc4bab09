/*
 * Declares the customer screens in two lists: the pages that a payer returns to from the gateway,
 * and the screens that staff use within a store. Each entry joins a name and a path to a function
 * that imports the component when it is called. The account, payment, lay-by and head-office
 * entries also state the rights they need.
 */
import { screen, type Load } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/**
 * Both return pages share this component, and the isCancelled prop alone tells it which outcome to
 * show.
 */
const paymentReturn: Load = () => import('./payments/PaymentReturn.vue')

/**
 * The two unframed paths are the ones that createPaymentLink writes into Sucess_Url and
 * Cancel_Url. Change them in both places together, and remember that links already sent still lead
 * to the old ones. In the store list, needs(...) is spread into an object where an entry has
 * viewKeys as well, so that it keeps its rights beside them.
 */
export const customersRoutes = {
  // Where the gateway sends whoever followed a payment link.
  unframed: [
    screen('payment-completed', '/payment-completed', paymentReturn, { meta: { access: 'open' } }),
    screen('payment-cancelled', '/payment-cancelled', paymentReturn, {
      meta: { access: 'open' },
      props: { isCancelled: true },
    }),
  ],
  store: [
    // Customers on account
    screen('debtor-search', '/debtor-search', () => import('./debtors/DebtorSearchView.vue'), needs('EditDeb')),
    screen('debtor-create', '/debtor-create', () => import('./debtors/CreateDebtorView.vue'), needs('AddDeb')),
    screen('debtor-update', '/debtor-update', () => import('./debtors/ViewDebtorScreen.vue'), {
      ...needs('EditDeb', 'Debtor'),
      viewKeys: ['board'],
    }),

    // Payments received
    screen('RecievePayment', '/RecievePayment', () => import('./payments/PaymentManagementView.vue'), {
      ...needs('Payment'),
      viewKeys: ['id'],
    }),
    screen('pointOfPayment', '/pointOfPayment', () => import('./payments/proofs/ProofsOfPayment.vue'), {
      ...needs('Payment'),
      viewKeys: ['tab'],
    }),

    // Lay-bys
    screen('Layby', '/Layby', () => import('./layby/LaybyManagementView.vue'), needs('LaybySale')),
    screen('lay-by-customer', '/lay-by-customer', () => import('./layby/LaybyCustomer.vue'), {
      ...needs('LaybySale'),
      viewKeys: ['tab'],
    }),

    // Head-office customers
    screen('main-debtors', '/main-debtors', () => import('./main-debtors/MainDebtorsView.vue'), needs('Debtor')),
    screen(
      'edit-main-debtor',
      '/edit-main-debtor',
      () => import('./main-debtors/EditMainDebtorView.vue'),
      needs('Debtor'),
    ),

    // Loyalty
    screen('LoyaltySetup', '/LoyaltySetup', () => import('./loyalty/LoyaltySetup.vue')),
    screen('LoyaltyCustomers', '/LoyaltyCustomers', () => import('./loyalty/LoyaltyCustomers.vue')),
    screen('pre-loyalty', '/pre-loyalty', () => import('./loyalty/Preloyalties.vue')),
    screen('Loyalty', '/Loyalty', () => import('./loyalty/LoyaltyListView.vue')),
    screen('DrovixMobileSetup', '/DrovixMobileSetup', () => import('./mobile-service/DrovixMobileSetup.vue')),
  ],
}
