/*
 * Describes the boards of the supplier workspace as plain data, grouped into three stages:
 * procurement, settlements and insights. Each board carries an id, a label, a title and a
 * description, and most add the heading and line for their list. The ids double as keys: apart
 * from the documents board, each one names a list that the supplier account loads, so the two have
 * to change together.
 */
import type { Stage } from '@/shared/workspace/boards'

/**
 * The constant assertion keeps each id as its literal text, while the satisfies check still makes
 * sure that the whole fits the shared stage type. Annotating the constant with that type instead
 * would widen it to whatever the type declares. The list part is optional: the GRV and documents
 * boards have none, and the ledger gives a line without a title.
 */
export const workflowStages = [
  {
    label: 'Procurement',
    boards: [
      {
        id: 'grv',
        label: 'GRVs',
        title: 'Goods Received Workflow',
        description: 'Process finalized and pending GRVs, with payments, returns, and document actions.',
      },
      {
        id: 'purchase-orders',
        label: 'Purchase Orders',
        title: 'Purchase Order Queue',
        description: 'Review, approve, and manage supplier purchase orders in one queue.',
        list: { title: 'Purchase Orders', line: 'Approve, edit, and attach documents for supplier POs.' },
      },
      {
        id: 'invoices',
        label: 'Other Invoices',
        title: 'Other Supplier Invoices',
        description: 'Create and monitor non-GRV supplier invoices.',
        list: { title: 'Other Invoices', line: 'Non-GRV supplier charges and credits.' },
      },
      {
        id: 'consignmentInvoice',
        label: 'Consignment Invoices',
        title: 'Consignment Invoice Register',
        description: 'Track and add consignment invoices against this supplier.',
        list: { title: 'Consignment Invoices', line: 'Track and add supplier consignment invoices.' },
      },
      {
        id: 'refunds',
        label: 'GRV Returns',
        title: 'Returns and Credits',
        description: 'Handle GRV return transactions and print return documents.',
        list: { title: 'GRV Returns', line: 'Processed GRV return transactions for this supplier.' },
      },
    ],
  },
  {
    label: 'Settlements',
    boards: [
      {
        id: 'payments',
        label: 'Payments',
        title: 'Supplier Payment Activity',
        description: 'Manage supplier payments, prints, credits, and related documents.',
        list: { title: 'Payments', line: 'Supplier payment transactions and related document actions.' },
      },
      {
        id: 'ledger',
        label: 'Ledger',
        title: 'Ledger Reconciliation',
        description: 'View all general ledger entries and identify orphan entries not linked to any payment record.',
        list: {
          line: 'All general ledger entries for this supplier. Orphan entries have no matching payment record and inflate the printed statement.',
        },
      },
      {
        id: 'documents',
        label: 'Documents',
        title: 'Supplier Documents',
        description: 'Upload and manage profile, GRV, PO, and payment documents directly in this board.',
      },
    ],
  },
  {
    label: 'Insights',
    boards: [
      {
        id: 'consignment',
        label: 'Consignment Stats',
        title: 'Consignment Performance',
        description: 'Review received versus sold quantity and value for consignment items.',
        list: { title: 'Consignment Stats', line: 'Received vs sold quantity and value across consignment stock.' },
      },
      {
        id: 'products-sold',
        label: 'Products Sold',
        title: 'Products Sold Analysis',
        description: 'Inspect sold quantities, value, and sales contribution by product.',
        list: { title: 'Products Sold', line: 'Sales movement and value by product.' },
      },
      {
        id: 'products-bought',
        label: 'Products Bought',
        title: 'Products Bought Analysis',
        description: 'Inspect received quantities, costs, and pricing movements by product.',
        list: { title: 'Products Bought', line: 'Received quantity, cost, and increase % by product.' },
      },
    ],
  },
] as const satisfies Stage[]

/**
 * Flattens the stages into one list of ids in the order in which they stand above: five from
 * procurement, three from settlements and three from insights, from "grv" to "products-bought".
 * Since it is derived, a board that is added, moved or removed above changes it too.
 */
export const boardIds = workflowStages.flatMap(({ boards }) => boards.map(({ id }) => id))
