/*
 * Holds the manual's text on the head office portal and on copying or linking items to other
 * stores. The first page mainly leads to the portal's screens, and the second explains templates,
 * quick links and case links in that order, each building on screens named before it. The
 * franchise paths linked here have entries in jumps.ts with the explicit key 'franchiseSection',
 * so their links do not depend on the rights listed on the route.
 */
import { bullets, heading, paragraph, screens, steps, subheading, tip, type HelpPage } from '../blocks'

/**
 * '/franchise/stock' is the parent of the paths on the next page, but each path is looked up
 * whole. A guard on the parent does not cover '/franchise/stock/templates', which needs its own
 * entry.
 */
export const franchiseManagement: HelpPage = {
  title: 'Franchise Management',
  blocks: [
    paragraph(
      'The head office sees all stores together, in a portal with a menu of its own. **Main App** in its top bar brings you back.',
    ),
    heading('Key Screens'),
    screens(
      ['Franchise Home', '/franchise', 'Leads to every part of the portal.'],
      ['Store Management', '/franchise/stores', 'Lists the stores, and changes their details.'],
      ['Franchise HR', '/franchise/hr', 'Keeps the employees and security groups of every store.'],
      ['Franchise Stock', '/franchise/stock', 'Leads to stock templates, store groups and quick links.'],
      [
        'Franchise Customers',
        '/franchise/customers',
        'Changes the customers of a store, or transfers them to another.',
      ],
    ),
  ],
}

/**
 * Quick Link Items has no row among the screens: its path stands only in the first step of its
 * how-to, so rewording that step can lose the link. The case steps reuse that screen, which is why
 * they come after it and name it in bold. Dry Run stands before Apply Template because it changes
 * nothing. The tip quotes the screen's message word for word, so that a reader can recognise it; a
 * change to the message has to be made here as well.
 */
export const stockTemplates: HelpPage = {
  title: 'Franchise Stock Templates',
  blocks: [
    paragraph(
      'A template says which details of items, such as prices or recipes, are copied to other stores. Set it up once and apply it whenever they change.',
    ),
    heading('Key Screens'),
    screens(
      ['Templates List', '/franchise/stock/templates', 'Lists the templates and when each last ran.'],
      ['Create Template', '/franchise/stock/templates/new', 'Starts a new template.'],
      ['Store Groups', '/franchise/stock/store-groups', 'Sets price levels and invoicing between stores.'],
    ),
    heading('How to Use Templates'),
    steps(
      'Open **Create Template**, type a **Name** and choose the **Categories**.',
      'Under **Sync Options**, choose what is to be copied, and press **Save Template**.',
      'On the template, press **Apply** and choose the stores. With none chosen, it goes to all its target stores.',
      'Try it with **Dry Run** first, which changes nothing. Then switch that off and press **Apply Template**.',
      'Read the result for each store. Earlier results are under **Runs**.',
    ),
    heading('Quick Link Items'),
    paragraph('To give branches a few items of the main store, you need no template.'),
    steps(
      'Go to [Quick Link Items](/franchise/quick-link).',
      'Tick the items under **Items from Main Store**.',
      'Tick the stores under **Select Branches**.',
      'Press **Link to Branches**. **Save Group** keeps the choice of items for next time.',
    ),
    heading('Linking Items as Cases'),
    paragraph(
      'A case and the single item in it can be linked to the branches together, so that they stay a pair there.',
    ),
    subheading('Prerequisites'),
    bullets(
      'The case and the single item both exist in the main store.',
      'One store has them linked already, under the **Case Settings** of the item.',
      'You know how many units the case holds.',
    ),
    subheading('How to Link Cases'),
    steps(
      'In **Quick Link Items**, tick the case and its single item.',
      'Tick the stores under **Select Branches**.',
      'Under **Case Configuration**, choose the **Source Store for Case Items**.',
      'Check the **Child Item** of each case, and correct the **Case Qty** if need be.',
      'Press **Link to Branches**.',
    ),
    tip(
      'If it says "No case configuration found for selected items", the source store has no such link. Choose another store, or link the case there first.',
    ),
  ],
}
