/*
 * Holds the manual's text on special prices and on the loyalty card. The two pages differ in how
 * their links are guarded: the screens for specials have entries in helpRoutePermissions, while
 * the loyalty screens have none and stand in the tests' list of open paths. Giving a loyalty
 * screen a right therefore means adding an entry and taking its path off that list.
 */
import { heading, paragraph, screens, steps, table, type HelpPage } from '../blocks'

/**
 * The table says Multi-Buy and Combo, but the screen's own choices are **Multiple** and
 * **Combos**, so the second step names both forms. This table has three columns, and each row
 * needs its example as a third cell.
 */
export const specials: HelpPage = {
  title: 'Specials & Promotions',
  blocks: [
    paragraph(
      'A special lowers prices at the till between two dates. Afterwards the usual prices apply again by themselves.',
    ),
    heading('Key Screens'),
    screens(
      ['Specials Dashboard', '/specials', 'Finds, changes and archives specials.'],
      ['Active Specials', '/active-specials', 'Shows the specials that are running.'],
      ['Create Special', '/create-special', 'Starts a new special.'],
    ),
    heading('Special Types'),
    table(
      ['Type', 'Description', 'Example'],
      ['Discount', 'A lower price on each item.', '10% off cooking oil'],
      ['Multi-Buy', 'A lower price once the customer takes a certain quantity.', 'Soap is cheaper when you buy three'],
      ['Combo', 'A lower price for items from two groups bought together.', 'A pie with a drink'],
    ),
    heading('How to Create a Special'),
    steps(
      'Go to [Create Special](/create-special).',
      'Give it a **Name** and choose its **Type**: **Discount**, **Multiple** for a multi-buy, or **Combos**.',
      'Set the **Start date** and **End date**, and the **Start time** and **End time**.',
      'Press **Create Special**. The screen for its items opens.',
      'Under **Add Item To Special**, choose an item.',
      'Enter its **New Price**. A multi-buy also needs the **Qty to Trigger Special**, a combo the **Group**.',
      'Press **Add Item**. Each item is saved as you add it.',
    ),
  ],
}

/**
 * The first two rows point to screens "below", so they have to stay above Loyalty Setup and
 * Loyalty Customers. The settings work together: with a Percentage value of 2, a sale of 500 earns
 * 10 points, which at a Point Value of 0.50 are worth 5.00.
 */
export const loyalty: HelpPage = {
  title: 'Loyalty Program',
  blocks: [
    paragraph('Customers with a loyalty card earn points at the till and spend them on later purchases.'),
    heading('Key Screens'),
    screens(
      ['Pre-Loyalty Setup', '/pre-loyalty', 'Stores nothing. Use **Loyalty Setup** below.'],
      ['Loyalty Dashboard', '/Loyalty', 'Stores nothing and shows no points. Use **Loyalty Customers** below.'],
      [
        'Loyalty Setup',
        '/LoyaltySetup',
        'Registers the store, and sets how points are earned and what they are worth.',
      ],
      ['Loyalty Customers', '/LoyaltyCustomers', 'Finds card holders, shows their points and adds new cards.'],
    ),
    heading('How It Works'),
    steps(
      'In **Loyalty Setup**, enter the **Percentage value** of each sale that becomes points, the **Point Value** in cash, and the **Minimum Value** of a sale on which points can be spent.',
      'Press **Create Settings**, or **Update Settings** if the store is registered already.',
      'In **Loyalty Customers**, press **Add Customer**, scan the **Loyalty Card Barcode** and enter their name and contact.',
      'The customer shows the card at the till, where points are earned and spent.',
      'To tell a customer what they have, find them in **Loyalty Customers** and read their points and cash value.',
    ),
  ],
}
