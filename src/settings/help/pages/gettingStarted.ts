/*
 * Holds the manual's text on signing in and on the start screen. Both exports are entered in pages
 * by shorthand, so their names double as topic ids: renaming login or dashboard here also changes
 * the key, unless pages spells the old id out. Lists of terms are objects, with the term as key
 * and its explanation as value, so a term can appear once in a list.
 */
import { action, heading, paragraph, steps, table, terms, type HelpPage } from '../blocks'

/**
 * The step numbers are typed into the headings, and the opening paragraph refers to "step 3" by
 * number. Adding or moving a step means changing both. This page has no links, so it adds no path
 * to those that the tests compare with the guards. The explanations start in lower case because
 * they read on from their term.
 */
export const login: HelpPage = {
  title: 'Login',
  blocks: [
    paragraph(
      'You sign in with the account of the business, choose a store, and then sign in as yourself. The device remembers the first two, so on most days you only do step 3.',
    ),
    heading('Step 1: Franchise Login'),
    steps(
      'On **FRANCHISE LOGIN**, type the e-mail address of the business account into **Username**.',
      'Type the password of that account. It is not the PIN you use at the till.',
      'Press **Login**.',
    ),
    heading('Step 2: Store Selection'),
    steps(
      'On **Select Store**, look for your store or type part of its name. An account with only one store skips this step.',
      'Press its card.',
      'On the next screen, check that **Current Store Details** names the store you are in.',
    ),
    heading('Step 3: User Login'),
    steps(
      'On **USER LOGIN**, type your own password or PIN. It tells the system who you are, so no name is asked.',
      'Press **Login**.',
      'If you are asked for a code, type the one that was just sent to you by e-mail or WhatsApp.',
    ),
    heading('Useful Features'),
    terms({
      'Dark Mode': 'under **More Actions**, the three dots in the top bar. **Light Mode** changes back.',
      'Switch Store': 'on the user login and at the foot of the menu; it leads back to the list of stores.',
      'Reset Password': 'below the password on both logins; a code sent to your e-mail address lets you set a new one.',
    }),
  ],
}

/**
 * The action block carries its path as a field and not as markup, which is why pathsIn in the
 * tests treats it apart. '/dashboard' has no entry in helpRoutePermissions, so goToRoute passes no
 * key for it and would show no message. The tiles are described without links, since the reader
 * presses them on the dashboard itself. The steps for switching stores end in the same store
 * choice and user login that the login page explains, so a change to that flow touches both pages.
 */
export const dashboard: HelpPage = {
  title: 'Dashboard',
  blocks: [
    paragraph('The dashboard shows how the store stands today, and leads to the everyday tasks in one press.'),
    action('Go to Dashboard', '/dashboard'),
    heading('Quick Shortcuts'),
    paragraph('The tiles under **Shortcuts** open these screens. One with a lock asks for a supervisor first.'),
    terms({
      Create: 'add a new item.',
      Edit: 'find an item to change its name, price or settings.',
      'Stock Take': 'count the shelves and correct the quantities.',
      Receive: 'book in a delivery from a supplier.',
      Customers: 'find an account customer.',
      Suppliers: 'find a supplier, with deliveries, payments and statements.',
      Incoming: 'transfers from other stores that wait for you to accept them.',
    }),
    heading('Key Metrics'),
    table(
      ['Metric', 'Description'],
      ['Below Min', 'How many items have fallen below their minimum quantity. Press it for the list.'],
      ['Stock Value', 'What the stock on hand is worth. Press it for the report.'],
      ['Received', 'The value of the goods received lately. Press it for the report.'],
      ['Tickets', 'How many support tickets of this store are still open.'],
      ['Specials', 'How many specials are active.'],
    ),
    heading('Analytics'),
    paragraph(
      'The **Turnover** chart sets sales against cost, day by day. Choose another **Period**, or press **Export** to take the figures with you.',
    ),
    heading('Navigation'),
    paragraph(
      'The button at the left of the top bar opens the menu, where you can also search for a screen. The top bar also leads back here, to this manual and to support.',
    ),
    heading('How to Switch Stores'),
    steps(
      'Save what you are working on, then press **Switch Store** at the foot of the menu.',
      'Confirm with **Yes, Log Out!**',
      'On **Select Store**, press the card of the other store.',
      'Sign in with your password for that store.',
    ),
  ],
}
