/*
 * Holds the manual's text on account customers and on the daily work with sales, cashups and
 * payments. Both pages are plain data: the screens carry the paths that goToRoute follows, and the
 * steps and tables explain what to do once there. They lean on each other, since the sales page
 * sends readers to View Invoices by its menu name while the customer page holds the link to it. A
 * renamed screen may therefore need a change in both.
 */
import { heading, notice, paragraph, screens, steps, table, type HelpPage } from '../blocks'

/**
 * AddDeb and EditDeb are quoted for the reader and guard nothing here. The entries of
 * '/debtor-create' and '/debtor-update' have no key of their own, so their links ask for the first
 * right of the route, and this notice has to be kept in step with it by hand. Credit Limit comes
 * in the last step because it is set in the workspace, after the account has been saved. In the
 * discount table, From Selling at 10 percent turns a price of 50.00 into 45.00.
 */
export const customers: HelpPage = {
  title: 'Customer Management',
  blocks: [
    paragraph(
      'Account customers buy now and pay later. Each has a workspace with their invoices, quotes, payments and statement.',
    ),
    notice('Creating customers needs the **AddDeb** permission, opening and changing them **EditDeb**.'),
    heading('Key Screens'),
    screens(
      ['Create Customer', '/debtor-create', 'Opens an account for a new customer.'],
      ['Edit Customer', '/debtor-update', 'The workspace of one customer. Choose the customer from the list first.'],
      ['View Invoices', '/view-invoices', 'Finds a sale to print, e-mail or refund.'],
      ['View Quotes', '/quotes', 'Prints and changes quotes, and turns them into invoices.'],
      ['Proof of Payment', '/pointOfPayment', 'Approves or declines the proofs of payment that were sent in.'],
      ['Delivery Notes', '/DeliveryNotes', 'Finds delivery notes. They are invoiced in the workspace of the customer.'],
      ['Layby Customers', '/Layby', 'Shows who is paying goods off, and what is still owed.'],
    ),
    heading('How to Create a Customer'),
    steps(
      'In the menu, choose **Create Customer**.',
      'Enter the TPIN and the **First Name / Business Name**. **Verify TPIN** fetches the name; with **Use Zra Details** on, **Search** finds both by a part of the name.',
      'Fill in the **Contact** number and the **Address**.',
      'Choose the **Currency** of the account and the **Discount Type**.',
      'Press **SAVE**. A **Credit Limit** is set afterwards, under **Edit Profile** in the workspace.',
    ),
    heading('Discount Types'),
    table(
      ['Type', 'Description'],
      ['Normal / No Discount', 'The customer pays the usual selling price.'],
      ['Price 1-5', 'The customer pays one of the five extra prices kept on each item.'],
      ['From Cost', 'The price is worked out from the cost of the item, by the percentage you enter.'],
      ['From Selling', 'The percentage you enter is taken off the selling price.'],
    ),
  ],
}

/**
 * The row for '/InvoiceRecords' leads to a sample card and says so. Taking it out means taking its
 * entry out of helpRoutePermissions too, unless another page links there, or the test on links
 * fails. In the cashup steps the order matters: Finalize does not ask again, so comparing and
 * ticking have to come before it. Rows of a table follow its header, here with two cells each.
 */
export const sales: HelpPage = {
  title: 'Sales Management',
  blocks: [
    paragraph('Close the day of the tills, look up a sale, and take payments from account customers.'),
    notice('Store cashups need the **bofficeCashup** permission, invoices **Reports**, and payments **Payment**.'),
    heading('Key Screens'),
    screens(
      ['Store Cashups', '/storeCashups', 'Checks the cashups of the tills and finalizes them together.'],
      [
        'Invoice Records',
        '/InvoiceRecords',
        'Shows only a sample card. The real sales are under **View Invoices** in the menu.',
      ],
      ['Receive Payment', '/RecievePayment', 'Takes a payment on the account of a customer.'],
    ),
    heading('How to Do a Cashup'),
    steps(
      'Have each cashier count the drawer and cash up at the till.',
      'In the menu, choose **Store Cashups**.',
      'Choose the period and stay on **PENDING**. For one cashier only, pick the **User** and press **Search**.',
      'Compare **Declared** with the money handed in. **Difference** shows how far the till is out; **Print** gives the details.',
      'Tick the cashups that belong together.',
      'Press **Finalize**. It does not ask again, so check your ticks first.',
      'The report of the group opens. You can print it again under **PROCESSED**.',
    ),
    heading('Payment Methods'),
    table(
      ['Method', 'Description'],
      ['Cash', 'Notes and coins. Count the drawer.'],
      ['Card', 'Paid on the card machine. Compare with its total for the day.'],
      ['Mobile Money', 'Paid from a phone. Compare with the confirmations received.'],
      ['Cheque', 'Hand in the cheques with the cashup.'],
      ['Bank Transfer', 'Paid straight into the bank. Ask for a proof of payment.'],
    ),
  ],
}
