/*
 * Holds the manual's text on money, store settings, support and links to other systems, as plain
 * data built with the block helpers. Each row of screens gives a title, a path and a description,
 * and the texts may carry **bold** words and [label](path) links. The paths are plain strings, so
 * each one has to match an entry in helpRoutePermissions letter for letter, or goToRoute finds no
 * guard for it.
 */
import { heading, notice, paragraph, screens, steps, type HelpPage } from '../blocks'

/**
 * The path '/safe-search' stands here twice, in the screens and in the first step, so a changed
 * address has to be changed in both. The closing notice names financePanel for moving money as
 * text only: the link itself takes its right from the route, and neither follows when the other
 * changes.
 */
export const financeSettings: HelpPage = {
  title: 'Finance & Settings',
  blocks: [
    paragraph('The safes and bank accounts of the store, its currencies, and the settings that the tills follow.'),
    notice('These screens change money and settings for the whole store, and each needs its own permission.'),
    heading('Key Screens'),
    screens(
      [
        'Cash & Accounts',
        '/safe-search',
        'Shows the balances of safes and bank accounts, and moves money between them.',
      ],
      ['Currency Setup', '/currency', 'Keeps the currencies and their rates.'],
      ['Expense Categories', '/viewExpensecategories', 'Keeps the categories that expenses are booked to.'],
      ['System Settings', '/SystemSettings', 'Sets the name, logo, invoice message and till rules of the store.'],
      ['Payment Methods', '/PaymentMethods', 'Adds ways to pay, and activates or deactivates them.'],
    ),
    heading('How to Move Money Between Safes'),
    steps(
      'Go to [Cash & Accounts](/safe-search).',
      'Press **Move Money Between Accounts**.',
      'Type part of a name into **From Account** and choose the safe that the money leaves.',
      'Choose the **To Account** in the same way.',
      'Enter the **Transfer Amount**. If the bank charges for it, switch on **Include Transfer Fee** and enter the **Fee Amount**.',
      'Give the **Reason for Transfer**.',
      'Press **Submit**, and check the new balances.',
    ),
    notice('Moving money needs the **financePanel** permission.'),
  ],
}

/**
 * The bold names in the Label Setup row are not links, so they need no guard. Both ticket screens
 * ask for 'Boffice' through the table in jumps.ts, while the other two take the right of their
 * route.
 */
export const advancedSettings: HelpPage = {
  title: 'Advanced Settings',
  blocks: [
    paragraph('The keys of the till, labels, and the way to the support desk when this manual does not help.'),
    heading('Key Screens'),
    screens(
      ['Shortcuts', '/Shortcuts', 'Sets which key does what at the till.'],
      [
        'Label Setup',
        '/Labelsetup',
        "Prints a sample barcode and saves nothing. Shelf labels are laid out in **System Settings**, under **Advanced Settings**, with a technician's code.",
      ],
      ['Report an Issue', '/Ticket', 'Sends a ticket to the support desk. Give a number on which they can call you.'],
      ['View Tickets', '/ViewOpenTicket', 'Shows your tickets. Open one to read the answers, reply or attach a file.'],
    ),
  ],
}

/**
 * The Sage 300 row says "The same for", so it has to stay right below the SAGE row. The tests
 * expect a search for 'sage 300' or 'middleware' to find this topic and no other.
 */
export const integrations: HelpPage = {
  title: 'Integrations',
  blocks: [
    paragraph(
      'These screens show what the store hands to other systems. SAP and Sage work only once support has registered the store for them.',
    ),
    heading('Key Screens'),
    screens(
      ['SAP Integration', '/sap', 'Shows which invoices reached SAP, and the stock and debtors kept in step with it.'],
      ['SAGE Integration', '/sage', 'Shows the invoices, stock and customers shared with Sage.'],
      ['Sage 300 ERP', '/sage300', 'The same for Sage 300, where failed invoices can also be retried.'],
      [
        'Store Accounting',
        '/store/accounting',
        'Shows the invoices, payments and ledgers handed to the accounting system.',
      ],
      [
        'Trellan Settings',
        '/TrellanOptions',
        'Applies for an account with Trellan, the payments partner, or resets its password.',
      ],
    ),
  ],
}
