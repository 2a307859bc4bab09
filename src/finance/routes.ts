import { screen } from '@/core/navigation/routeTable'

export const financeRoutes = {
  store: [
    screen('finance-select', '/finance-select'),

    // Safes and the ledger
    screen('safe-search', '/safe-search'),
    screen('view-safe', '/view-safe'),
    screen('DebtorSafe', '/DebtorSafe'),
    screen('create-manual-ledger-entry', '/create-manual-ledger-entry'),

    // Expenses
    screen('viewExpensecategories', '/viewExpensecategories'),
    screen('createExpenseCategory', '/createExpenseCategory'),
    screen('CreateExpenseCategory', '/CreateExpenseCategory'),
    screen('expense-category-details', '/expense-category/details'),
    screen('viewExpenseRecords', '/viewExpenseRecords'),

    // Fixed assets
    screen('AssetCategories', '/AssetCategories'),
    screen('AssetRecords', '/AssetRecords'),

    // Floats and cash-ups
    screen('Float-screen', '/Float-screen'),
    screen('storeCashups', '/storeCashups'),

    // Currencies and payment methods
    screen('currency', '/currency'),
    screen('PaymentMethods', '/PaymentMethods'),

    // The payments partner
    screen('TrellanOptions', '/TrellanOptions'),
    screen('TrellanSignup', '/TrellanSignup'),
    screen('TrellanRecords', '/TrellanRecords'),
    screen('UpdateTrellanDetails', '/UpdateTrellanDetails'),
    screen('ResetAccount', '/ResetAccount'),
    screen('RestAccount', '/RestAccount'),
  ],
}
