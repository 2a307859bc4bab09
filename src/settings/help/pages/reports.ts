/*
 * Holds the manual's text on finding and pulling reports. Three how-tos share one opening step,
 * kept in a constant, and their later steps assume that the reader now has the menu open. Most
 * reports are named in bold by their place in that menu, and only the two rows of screens and the
 * shared step carry links.
 */
import { heading, notice, paragraph, screens, steps, terms, type HelpPage } from '../blocks'

/**
 * This has to stand above the page, which reads it while the module loads. It holds a link, so
 * '/Reports' turns up several times among the page's paths; the tests gather them in a Set, where
 * repeats do not matter.
 */
const toReportsMenu =
  'The cards of [Reports](/Reports) hold no such report yet, so open **Reports & Analytics** in the menu instead.'

/**
 * The link to '/Reports' asks for the key 'Reports' from its entry, and '/reports/tally' for the
 * right of its route. The vatReports permission is only mentioned, as no link here leads to a VAT
 * report.
 */
export const reports: HelpPage = {
  title: 'Reports & Analytics',
  blocks: [
    paragraph('The reports are under **Reports & Analytics** in the menu. Most of them open in a window of their own.'),
    notice('Reports need the **Reports** permission; VAT reports and the income statement need **vatReports**.'),
    heading('Key Screens'),
    screens(
      [
        'Reports Platform',
        '/Reports',
        'The report cards of the head office; only **Device Logins** leads to a report. For the others, choose **New Reports Platform** in the menu.',
      ],
      ['Tally Reports', '/reports/tally', 'Downloads the figures of a period for Tally.'],
    ),
    heading('Report Categories'),
    terms({
      'Sales Reports': 'on the **New Reports Platform**; **Sales Dump Export** gives the sales of a period as a file.',
      'Stock Reports': '**Stock Value**, **Low Stock Alert** and **GRV Reports**.',
      'Financial Reports': '**VAT Reports**, **Income Statement**, **Cash Flow Statement** and **Expense Reports**.',
      'Employee Reports': '**Store Cashups** shows what each cashier declared.',
      'Customer Reports': 'the statement and the products sold, in the workspace of each customer.',
    }),
    paragraph(
      'If nothing opens, the browser has probably blocked the new window. Allow pop-ups for this site and press again.',
    ),
    heading('How to Pull a Sales Report'),
    steps(
      toReportsMenu,
      'Press **New Reports Platform**. It opens in a new window, signed in with the account of the business.',
      'Choose the sales report there, with its store and period.',
      'For the sales as a file instead, press **Sales Dump Export** in the same menu.',
      'Set **From:** and **To:**',
      'Press **Generate Sales Dump**.',
    ),
    heading('How to Pull a VAT Report'),
    steps(
      toReportsMenu,
      'Under **Financial Reports**, press **VAT Reports**. They open in a new window, for the current store.',
      'Choose the period of your return there.',
      'If a tax code is unclear, look it up under **VAT Codes Guide** in the same menu.',
      'Before you file, check in **View Invoices** that no sale of the period is **Not Smart Invoiced**.',
    ),
    heading('How to View Stock Reports'),
    steps(
      toReportsMenu,
      'Under **Inventory Reports**, press **Stock Value** for what the stock on hand is worth.',
      'Press **Low Stock Alert** for the items below their minimum.',
      'Press **GRV Reports** for the goods received.',
    ),
  ],
}
