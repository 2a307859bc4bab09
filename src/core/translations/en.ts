/**
 * Holds the English texts of the interface and sets the shape that the other languages must have.
 * `Translation` is taken from this object with `typeof`, so a key added here fails type checking
 * in the Spanish and French objects until they have it too. The values count as plain strings;
 * with `as const`, a translation would have to equal the English words. `translate` splits a path
 * such as "common.language" at its dot into group and key, so texts sit exactly two levels deep.
 * This object is loaded from the start, and it fills in while another language is still on its
 * way.
 */
export const en = {
  common: {
    search: 'Search', save: 'Save', cancel: 'Cancel', delete: 'Delete', edit: 'Edit', add: 'Add', create: 'Create', update: 'Update',
    close: 'Close', submit: 'Submit', reset: 'Reset', confirm: 'Confirm', back: 'Back', next: 'Next', previous: 'Previous',
    loading: 'Loading...', yes: 'Yes', no: 'No', actions: 'Actions', status: 'Status', date: 'Date', time: 'Time', total: 'Total',
    price: 'Price', quantity: 'Quantity', description: 'Description', name: 'Name', email: 'Email', phone: 'Phone', address: 'Address',
    city: 'City', country: 'Country', notes: 'Notes', active: 'Active', inactive: 'Inactive', archived: 'Archived', settings: 'Settings',
    language: 'Language',
  },
  auth: { login: 'Login', logout: 'Logout', username: 'Username', password: 'Password', forgotPassword: 'Forgot password?', rememberMe: 'Remember me' },
  customers: {
    title: 'Customers', customer: 'Customer', cashCustomers: 'Cash Customers', archived: 'Archived', owingCustomers: 'Owing Customers',
    selectCustomer: 'Select Customer', customerName: 'Customer Name', customerCode: 'Customer Code', resultsLimit: 'Results Limit',
    withBalances: 'Owing Customers', searchPlaceholder: 'Enter customer name or code',
  },
  suppliers: { title: 'Suppliers', supplier: 'Supplier', selectSupplier: 'Select Supplier', supplierName: 'Supplier Name', supplierCode: 'Supplier Code' },
  stock: {
    title: 'Stock', createStock: 'Create Stock', stockTake: 'Stock Take', stockItem: 'Stock Item', stockCode: 'Stock Code',
    stockName: 'Stock Name', inStock: 'In Stock', outOfStock: 'Out of Stock',
  },
  debtors: {
    title: 'Debtors', debtor: 'Debtor', viewInvoices: 'View Invoices', invoice: 'Invoice', invoiceNumber: 'Invoice Number',
    invoiceDate: 'Invoice Date', dueDate: 'Due Date', amount: 'Amount', balance: 'Balance',
  },
  cashup: {
    title: 'Cash Up', cashupRecords: 'Cash Up Records', openingBalance: 'Opening Balance', closingBalance: 'Closing Balance',
    totalSales: 'Total Sales', totalExpenses: 'Total Expenses',
  },
  dashboard: { title: 'Dashboard', welcome: 'Welcome', overview: 'Overview', statistics: 'Statistics' },
  messages: {
    success: 'Success', error: 'Error', confirmDelete: 'Are you sure you want to delete this item?', noResults: 'No results found',
    saveSuccess: 'Saved successfully', updateSuccess: 'Updated successfully', deleteSuccess: 'Deleted successfully',
  },
}

/** Every language has the same groups and keys. */
export type Translation = typeof en
