/*
 * Holds two help pages as data: one on suppliers, employees and their rights, one on attaching
 * scans and photos to records. Both are built from the block helpers when the module loads, and
 * neither checks a right or opens a file itself. The second page leans on the first, since its
 * rows speak of the workspace and its Procurement, Settlements and Documents tabs, which the first
 * page explains. A renamed tab has to be changed in both, and so does the path /supplier-update.
 */
import { heading, notice, paragraph, screens, steps, table, terms, tip, type HelpPage } from '../blocks'

/**
 * The first row given to table holds the column titles, and the rows after it have the same two
 * cells. The permission codes are identifiers, not prose, so their uneven capitals and spelling,
 * as in AddCred, addStock, editEmp and Loggoff, stay as they are. A permission belongs to a group,
 * which gives the steps their order: first the group, then the category, then the ticks. A tick
 * changes everyone in the group, so for one person the paragraph before the steps points to
 * another group instead.
 */
export const suppliersAndEmployees: HelpPage = {
  title: 'Supplier & Employee Management',
  blocks: [
    notice(
      'Suppliers need the **AddCred** or **EditCred** permission; employees and their rights **CreateEmp** or **editEmp**.',
    ),
    heading('Supplier Screens'),
    screens(
      ['Create Supplier', '/supplier-create', 'Adds a supplier with TPIN, terms and currency.'],
      ['Edit Supplier', '/supplier-update', 'Lets you choose a supplier, and opens their workspace.'],
    ),
    paragraph(
      'The workspace has four tabs: **Procurement** (GRVs, orders, invoices, returns), **Settlements** (payments and the ledger), **Documents** and **Insights** (what was bought and sold).',
    ),
    heading('How to View Supplier Statements'),
    steps(
      'Go to [Edit Supplier](/supplier-update).',
      'Choose the supplier.',
      'Choose the period, above the tabs of the workspace.',
      'Under **Statement Actions**, check the **Time frame**.',
      'Press **Print**, **Excel** or **Email**.',
    ),
    heading('Employee Screens'),
    screens(
      ['Create Employee', '/employee-create', 'Adds an employee with a PIN and a security group.'],
      ['Edit Employee', '/employee-update', 'Changes one employee. Choose the employee from the list first.'],
      ['Security', '/security', 'Sets what each security group may do.'],
    ),
    heading('How to Grant Employee Permissions'),
    paragraph(
      'Permissions belong to a security group, so a change reaches everyone in it. To change one person only, give them another **Security Group** under Edit Employee.',
    ),
    steps(
      'Go to [Employee Security](/security).',
      'Choose the group of the employee, or press **Create New Group**.',
      'Choose the category, such as **Stock** or **Finance**.',
      'Tick each permission that the group should have.',
      'Press **Save Permissions**.',
      'Confirm with **Save**. On another device, have the employee sign out and in again.',
    ),
    heading('Common Permission Codes'),
    table(
      ['Permission', 'Gives Access To'],
      ['StockTake', 'Counting stock'],
      ['GRV', 'Receiving deliveries'],
      ['bofficeCashup', 'Store cashups'],
      ['addStock', 'Creating items'],
      ['editStock', 'Searching and changing items, recipes and cases'],
      ['Adjustment', 'Stock adjustments and conversions'],
      ['Settings', 'System settings, till shortcuts and integrations'],
      ['Reports', 'Reports, invoices and delivery notes'],
      ['Loggoff', 'Logging off at the till. The back office does not ask for it.'],
    ),
  ],
}

/**
 * The table stands before the steps because the first step sends the reader back to one of the
 * ways above. The figures in 1. Upload Document and 2. Document Library belong to the quoted
 * labels; they don't change when a step is added. The two lists of terms are separate objects, so
 * a key has to be unique only within its own list. Since an uploaded document can't be deleted,
 * the entry for Delete tells the reader to add the right one and to say so in its description.
 */
export const documents: HelpPage = {
  title: 'Document Attachments',
  blocks: [
    paragraph(
      'Keep a scan or a photo with the supplier, GRV, order or payment it belongs to, where everyone can find it again.',
    ),
    heading('Where to Access Document Attachments'),
    table(
      ['Location', 'How to Access'],
      [
        'Supplier Profile',
        'Go to [Edit Supplier](/supplier-update), choose the supplier and open the **Documents** tab.',
      ],
      ['GRV (from Supplier)', 'In the workspace, under **Procurement** and **GRVs**, press the paper clip on the row.'],
      [
        'GRV (direct view)',
        'While you return a GRV, which opens it in [Receive Stock / GRV](/stock-received-supplier), press **Documents**.',
      ],
      [
        'Purchase Order (from Supplier)',
        'In the workspace, under **Procurement** and **Purchase Orders**, press the paper clip on the row.',
      ],
      [
        'Purchase Orders (global)',
        'Go to [Purchase Orders](/view-purchase-orders) and press the paper clip on the row.',
      ],
      [
        'Payments (from Supplier)',
        'In the workspace, under **Settlements** and **Payments**, press the paper clip on the row.',
      ],
    ),
    heading('How to Attach a Document'),
    steps(
      'Open the documents of the record in one of the ways above.',
      'Under **1. Upload Document**, press **Select File**.',
      'Choose the file, and check its name and preview.',
      'Say what it is in **Description (Optional)**.',
      'Press **Upload**.',
      'Check that it now stands under **2. Document Library**.',
    ),
    heading('Document Attachment Modal Features'),
    terms({
      'File Selection': 'one file at a time. The largest size and the allowed types are shown there.',
      'Description Field': 'a few words that help others to find the file.',
      'Existing Attachments List': 'every file of the record, with who uploaded it and when.',
      'Open/Download':
        '**Preview** shows a picture or a PDF in place; **Open** shows the file in a new window, where you can save it.',
      Delete: 'an uploaded document cannot be deleted here. Upload the right one, and say so in its description.',
    }),
    tip('On a phone, take a photo of the delivery note and attach it while the driver is still there.'),
    heading('Typical Use Cases'),
    terms({
      'GRV Documentation': 'the invoice and the signed delivery note.',
      'Purchase Orders': 'the quotation and the confirmation of the order.',
      'Payment Records': 'the bank slip or the receipt.',
      'Supplier Profile': 'contracts, price lists and tax certificates.',
    }),
  ],
}
