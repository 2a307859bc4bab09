/*
 * Lays out the customer workspace as data: stages in order, each with its boards in order, and the
 * texts shown for them. The list of board ids at the end is derived from it, so a board added to a
 * stage is in that list as well.
 */
import type { Stage } from '@/shared/workspace/boards'

/**
 * `as const` keeps each id as a literal type, and `satisfies` checks the shape against `Stage`
 * without widening it. A plain type annotation would lose the literals. The ids have to differ
 * from each other, since the flat list below drops the stage they belong to.
 */
export const workflowStages = [
  {
    label: 'Sales Flow',
    boards: [
      {
        id: 'invoices',
        label: 'Invoices',
        title: 'Invoice Operations',
        description: 'Print, collect, and credit invoices from one board.',
        startsAfresh: true,
      },
      {
        id: 'quotes',
        label: 'Quotes',
        title: 'Quote Pipeline',
        description: 'Review quotes, open quote actions, and generate new quotes.',
        list: { line: 'All quotes of this customer, whatever the range above.' },
        startsAfresh: true,
      },
      {
        id: 'delivery',
        label: 'Delivery Notes',
        title: 'Delivery Conversion',
        description: 'Merge selected delivery notes into invoices and manage print/delete actions.',
        list: { line: 'All delivery notes of this customer, whatever the range above.' },
        startsAfresh: true,
      },
    ],
  },
  {
    label: 'Collections',
    boards: [
      {
        id: 'payments',
        label: 'Payments',
        title: 'Payment Management',
        description: 'Track customer payments, print receipts, and manage payment documents.',
        startsAfresh: true,
      },
      {
        id: 'refunds',
        label: 'Credit Notes',
        title: 'Credit Note Processing',
        description: 'Handle returns and print credit note copies quickly.',
        startsAfresh: true,
      },
      {
        id: 'documents',
        label: 'Documents',
        title: 'Customer Documents',
        description: 'Upload and manage profile and payment documents directly in this board.',
      },
    ],
  },
  {
    label: 'Insights',
    boards: [
      {
        id: 'products-sold',
        label: 'Products Sold',
        title: 'Sales Mix Analysis',
        description: 'Review sold quantities, sales values, and margin movement by product.',
        startsAfresh: true,
      },
      {
        id: 'layby',
        label: 'Layby Items',
        title: 'Layby Monitoring',
        description: 'Track layby activity, status, and value collected over time.',
        startsAfresh: true,
      },
    ],
  },
] as const satisfies readonly Stage[]

/**
 * Follows the order above across the stages: the three of the sales flow first, then the
 * collections, then `products-sold` and `layby`.
 */
export const boardIds = workflowStages.flatMap(({ boards }) => boards.map(({ id }) => id))
