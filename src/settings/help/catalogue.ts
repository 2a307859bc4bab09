/*
 * Holds the list of the manual's topics and the search over it. `sections` groups the topics under
 * headings, and `commonQuestions` leads from a ready-made question to one of the same topics by
 * its id. `searchSections` reads the full list on each call and answers with reduced copies, so
 * one search never narrows the next and no state has to be reset between them.
 */
import {
  mdiBullhornOutline,
  mdiChartBar,
  mdiClipboardListOutline,
  mdiCogOutline,
  mdiExitToApp,
  mdiOfficeBuildingOutline,
  mdiPackageVariantClosed,
  mdiReceiptTextOutline,
  mdiRocketLaunchOutline,
  mdiSafeSquareOutline,
  mdiShieldAccountOutline,
  mdiTagMultipleOutline,
  mdiTruckOutline,
  mdiWrenchOutline,
} from '@mdi/js'

/**
 * `commonQuestions` names a topic by `id` alone, without its section, so a topic's id must not
 * occur in two sections. Renaming one means changing the questions that point to it as well.
 */
export interface HelpTopic {
  id: string
  title: string
  /**
   * Searched along with the title and the keywords, so a change of wording here also changes which
   * queries find the topic.
   */
  summary: string
  /** Searched, never shown: also the words that people use for it, and the spellings of the screens. */
  keywords: string
}

/**
 * The section's own title takes no part in the search: "marketing" finds nothing, though a section
 * is called "Marketing & Loyalty", because none of its topics holds the word.
 */
export interface HelpSection {
  id: string
  title: string
  icon: string
  topics: HelpTopic[]
}

/**
 * The order here is also the order of the search results, for filtering keeps it and nothing is
 * ranked. A section and a topic may share an id, as 'reports' does, so an id only tells which
 * entry is meant together with its level.
 */
export const sections: HelpSection[] = [
  {
    id: 'getting-started',
    title: 'Getting Started',
    icon: mdiRocketLaunchOutline,
    topics: [
      {
        id: 'login',
        title: 'Login',
        summary: 'Franchise login, store selection, user authentication',
        keywords: 'login password sign in authenticate store select franchise',
      },
      {
        id: 'dashboard',
        title: 'Dashboard',
        summary: 'Main overview with metrics, shortcuts, and navigation',
        keywords: 'dashboard home overview metrics shortcuts navigation chart analytics switch store change',
      },
    ],
  },
  {
    id: 'daily-operations',
    title: 'Daily Operations',
    icon: mdiClipboardListOutline,
    topics: [
      {
        id: 'stock-management',
        title: 'Stock Management',
        summary: 'View items, quantities, create, edit, GRV, stock take, transfers',
        keywords:
          'stock items quantity inventory create edit grv receive goods take transfer adjustment price categories search browse view current qty levels transfer outgoing incoming reject return grv edit delete mass price edit bulk markup',
      },
      {
        id: 'stock-advanced',
        title: 'Advanced Stock',
        summary: 'Recipes, case links, transfers, smart invoicing, mass updates',
        keywords: 'recipe case bulk transfer smart invoice mass update production cooking instructions',
      },
      {
        id: 'customer-management',
        title: 'Customer Management',
        summary: 'Account customers, quotes, invoices, payments, delivery, layby',
        keywords: 'customer debtor account quote invoice payment delivery layby proof create edit',
      },
      {
        id: 'supplier-employee',
        title: 'Supplier & Employee',
        summary: 'Supplier records, employee management, HR, security permissions',
        keywords:
          'supplier employee hr security permissions create edit float statement ledger settlement permission security group grant access stocktake cashup',
      },
      {
        id: 'document-attachments',
        title: 'Document Attachments',
        summary: 'Attach documents to suppliers, GRVs, purchase orders, and payments',
        keywords: 'document attachment supplier grv purchase order payment upload pdf image file attach',
      },
      {
        id: 'sales-management',
        title: 'Sales Management',
        summary: 'Cashups, invoice records, payment processing',
        keywords: 'sales cashup cash till invoice payment record receive method',
      },
    ],
  },
  {
    id: 'marketing',
    title: 'Marketing & Loyalty',
    icon: mdiBullhornOutline,
    topics: [
      {
        id: 'specials',
        title: 'Specials & Promotions',
        summary: 'Discounts, multi-buy, combo deals, promotional pricing',
        keywords: 'special promotion discount multi buy combo deal offer active create',
      },
      {
        id: 'loyalty',
        title: 'Loyalty Program',
        summary: 'Customer rewards, points, tiers (Bronze/Silver/Gold/Platinum)',
        keywords: 'loyalty reward points tier member customer program earn redeem',
      },
    ],
  },
  {
    id: 'reports',
    title: 'Reports & Analytics',
    icon: mdiChartBar,
    topics: [
      {
        id: 'reports',
        title: 'Reports',
        summary: 'Sales, stock, financial, employee, and customer reports',
        keywords:
          'report analytics sales report pull export vat tax zra monthly weekly daily stock value low alert grv financial employee customer excel pdf tally',
      },
    ],
  },
  {
    id: 'administration',
    title: 'Administration',
    icon: mdiCogOutline,
    topics: [
      {
        id: 'finance-settings',
        title: 'Finance & Settings',
        summary: 'Cash accounts, currency, expenses, payment methods, system settings',
        keywords:
          'finance cash account currency expense payment method system settings safe transfer move money between accounts',
      },
      {
        id: 'settings-advanced',
        title: 'Advanced Settings',
        summary: 'Shortcuts, labels, tickets, account resets',
        keywords: 'settings shortcut label ticket support reset account adjustment advanced',
      },
      {
        id: 'integrations',
        title: 'Integrations',
        summary: 'SAP, SAGE, Sage 300, Tally, Trellan, smart invoicing, third-party apps',
        keywords:
          'integration sap sage sage300 sage 300 tally trellan smart invoice accounting third party erp middleware',
      },
    ],
  },
  {
    id: 'franchise',
    title: 'Franchise Management',
    icon: mdiOfficeBuildingOutline,
    topics: [
      {
        id: 'franchise-management',
        title: 'Franchise Management',
        summary: 'Multi-store operations, HR, stock sync, customers, devices',
        keywords: 'franchise store branch multi manage hr stock sync customer device',
      },
      {
        id: 'franchise-stock-templates',
        title: 'Stock Templates',
        summary: 'Reusable templates for syncing stock across franchise stores',
        keywords:
          'franchise template stock sync pricing recipe tax store group quick link case heirachy linking OfCase CaseItem',
      },
    ],
  },
  {
    id: 'troubleshooting',
    title: 'Troubleshooting',
    icon: mdiWrenchOutline,
    topics: [
      {
        id: 'smart-invoicing',
        title: 'Smart Invoicing Issues',
        summary: 'Why invoices fail as smart, how to retry, TPIN issues',
        keywords: 'smart invoice fail retry tpin zra submission not going through',
      },
      {
        id: 'franchise-logout',
        title: 'Logged Out of Franchise',
        summary: 'Why you get logged out and how to recover access',
        keywords: 'logged out franchise recover login session expired',
      },
    ],
  },
]

/**
 * Each `topic` has to be the id of a topic in `sections`, not of a section. The compiler sees a
 * plain string here and won't report an id that matches none. Several questions may lead to one
 * topic, as three do to 'stock-management'.
 */
export const commonQuestions = [
  { question: 'How do I pull a sales report?', icon: mdiChartBar, topic: 'reports' },
  { question: 'How do I transfer stock between stores?', icon: mdiTruckOutline, topic: 'stock-management' },
  { question: 'How do I edit or return a GRV?', icon: mdiPackageVariantClosed, topic: 'stock-management' },
  { question: "Why aren't my invoices going through as smart?", icon: mdiReceiptTextOutline, topic: 'smart-invoicing' },
  { question: 'Logged out of franchise?', icon: mdiExitToApp, topic: 'franchise-logout' },
  { question: 'How do I grant employee permissions?', icon: mdiShieldAccountOutline, topic: 'supplier-employee' },
  { question: 'How do I do a mass price edit?', icon: mdiTagMultipleOutline, topic: 'stock-management' },
  { question: 'How do I move money between safes?', icon: mdiSafeSquareOutline, topic: 'finance-settings' },
]

/** The sections with only those topics that hold the query, in any letter case. The pages' own text isn't searched. */
export function searchSections(query: string): HelpSection[] {
  // The query is taken whole, blanks included, and not split into words: "return grv" finds Stock
  // Management, whose keywords hold just that sequence, while "grv return" finds nothing. An empty
  // query is part of every text and so brings back all sections.
  const wanted = query.toLowerCase()
  // Each text is tested by itself, so a match can't begin in the title and end in the summary.
  // They are lowered like the query, which lets "ofcase" find the keyword "OfCase".
  const matches = ({ title, summary, keywords }: HelpTopic) =>
    [title, summary, keywords].some((text) => text.toLowerCase().includes(wanted))
  // The spread makes a new section around the filtered topics, so the shared `sections` stays
  // complete; the topics themselves are the same objects and must not be changed by a caller.
  // Sections left without a topic are dropped afterwards. "zra", for example, leaves two sections
  // with one topic each: Reports, and Smart Invoicing Issues under Troubleshooting.
  return sections
    .map((section) => ({ ...section, topics: section.topics.filter(matches) }))
    .filter(({ topics }) => topics.length > 0)
}
