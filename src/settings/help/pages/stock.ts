/*
 * Holds two help pages as data: everyday stock work, and work with recipes, cases and changes to
 * whole categories. Each page is a title with a list of blocks, and each block comes from a helper
 * in ../blocks, called once when the module loads. Nothing here reads the store, asks for a
 * permission or calls a service. The texts quote button labels, menu names and paths by hand, so a
 * renamed button or a moved route has to be changed here as well. The path of Stock Transfer
 * stands in both pages.
 */
import { heading, notice, paragraph, screens, steps, terms, tip, type HelpPage } from '../blocks'

/**
 * A heading and the steps under it are separate blocks, tied only by their order, so they have to
 * be moved together. Each row given to screens is a name, a path and a short text, in that order.
 * Some paths stand in such a row and again as a link in a step or tip: /stock-take,
 * /stock-transfer, /stock-search and /mass-price-edit. Change both places. The order of the steps
 * carries rules too: quantities change only with Finalize Stock Take, a saved GRV adds no stock
 * yet, and a finalized one can be returned but not edited.
 */
export const stock: HelpPage = {
  title: 'Stock Management',
  blocks: [
    paragraph('Find, create and price items, book in deliveries, count the shelves and send stock to other stores.'),
    notice(
      'Each of these screens needs its own permission. Without it, a supervisor can let you in with their password.',
    ),
    tip(
      '**Looking for items & quantities?** Open [Stock Search](/stock-search), type a code or part of a name, and read the **QTY** column.',
    ),
    heading('Key Screens'),
    screens(
      ['Stock Search', '/stock-search', 'Lists items with their cost, price and quantity.'],
      ['Create Item', '/stock-create', 'Adds a new item.'],
      ['Edit Stock', '/stock-edit', 'Changes one item. Choose the item in Stock Search first.'],
      ['Receive Stock / GRV', '/stock-received-supplier', 'Books in a delivery as a goods received voucher (GRV).'],
      ['Stock Take', '/stock-take', 'Replaces the quantities with what you counted.'],
      ['Stock Transfer', '/stock-transfer', 'Sends stock to another store, and accepts what others send.'],
      ['Stock Adjustments', '/stock-adjustment', 'Corrects a quantity, such as for breakage.'],
      ['Mass Price Edit', '/mass-price-edit', 'Changes many prices in one list.'],
      ['Stock Categories', '/stock-categories-search', 'Keeps the categories, and moves items between them.'],
      ['Purchase Orders', '/view-purchase-orders', 'Creates, approves and receives orders to suppliers.'],
      ['Production', '/stock-production', 'Makes items from their recipes and uses up the ingredients.'],
    ),
    heading('How to Create a New Item'),
    steps(
      'In the menu, choose **Create Item**.',
      'Scan or type the **Stock Code / Barcode** and press **Confirm Code**.',
      'Type the **Item Name** and choose its **Main Category**.',
      'Check the **Tax Rate**, then enter the cost and the **Selling Price (Incl)**. The margin is worked out for you.',
      'Press **SAVE ITEM**.',
    ),
    heading('How to Receive Stock (GRV)'),
    steps(
      'In the menu, choose **Receive Stock**, pick the supplier and press **Create GRV**.',
      'Type the **Supplier Invoice No.** from the papers that came with the delivery.',
      'Scan an item, or look for it by **PLU / Barcode** or **Description**.',
      'Enter the **Quantity Received**, check the cost and press **Add to PO/GRV list**. Do the same for each item.',
      'Compare the total with the invoice and press **Finalize GRV**. **Save GRV** keeps it for later and adds no stock yet.',
    ),
    heading('How to Do a Stock Take'),
    steps(
      'Go to [Stock Take](/stock-take).',
      'Choose the **Stock Take Type**: all items, one department or a list.',
      'Press **Start Stock Take**.',
      'Scan or search for each item and type its **Counted Qty**.',
      'Press **Finalize Stock Take** and confirm. Only now do the quantities change.',
    ),
    heading('How to Transfer Stock Between Stores'),
    steps(
      'Go to [Stock Transfer](/stock-transfer).',
      'Choose **Outgoing Transfer**, then the store that is to receive the stock.',
      'Add each item with **Scan Barcode** or **Search**, and enter the quantity to send.',
      'Check the list of **Items to Send**. **Save Transfer** keeps it for later.',
      'Press **Send Stock**.',
      'In the other store, open the transfer under **Incoming Transfers**, check the goods and press **Accept Transfer**.',
    ),
    tip(
      'The other store has the stock only once it accepts. Until then the transfer stands under **Transfers Not Received**, where you can still change it.',
    ),
    heading('How to Edit or Return a GRV'),
    steps(
      'Go to [Edit Supplier](/supplier-update) and choose the supplier.',
      'Under **Procurement**, open **GRVs**. If yours is missing, choose a longer period.',
      'To change a GRV that was only saved, open **Pending GRVs** and press **Edit** on its row.',
      'A finalized GRV cannot be changed. Under **Finalized GRVs**, press **Return** on its row to send goods back.',
    ),
    notice('Receiving stock needs the **GRV** permission.'),
    heading('How to Do a Mass Price Edit'),
    steps(
      'Go to [Mass Price Edit](/mass-price-edit).',
      'Leave the **Mode** on **Optimized (Recommended)**.',
      'Search for the items. **Load More Items** brings the next ones.',
      'Type the new cost, markup or selling price in each row. Your changes stay while you search on.',
      'For very many items, press **Export List**, change the workbook and bring it back with **Upload List**.',
      'Press **Update Prices** and wait for the end. **Retry Failed Rows** sends again what was not saved.',
    ),
    notice('Changing prices this way needs the **massPriceEditor** permission.'),
  ],
}

/**
 * The terms helper takes one object, with the term as key and its meaning as value. A term can
 * therefore stand only once, and one with a space, such as Not Received, needs quotes. The
 * meanings start in lower case and leave the term out, so that they read on from it. Outgoing and
 * Not Received both speak of stock that this store sends, the second only until the other store
 * accepts. The path /MassStockUpdate has capitals, unlike the others on this page, and is to be
 * copied as it is.
 */
export const advancedStock: HelpPage = {
  title: 'Advanced Stock Features',
  blocks: [
    paragraph('For items that are made from others or sold by the case, and for changing many items at once.'),
    heading('Key Screens'),
    screens(
      [
        'Stock Recipes',
        '/stock-recipes',
        'The ingredients of one item. Open the item and press **Create a Recipe**, or choose **Recipes** in the menu.',
      ],
      [
        'Stock Cases',
        '/stock-cases',
        'Links a case to the single item in it. Open the case in Stock Search and switch on **This item is a case**, under **Case Settings**.',
      ],
      ['Stock Transfer', '/stock-transfer', 'Sends and receives stock between stores.'],
      ['Mass Stock Update', '/MassStockUpdate', 'Sets printers, prices, tax labels or settings for a whole category.'],
    ),
    heading('Stock Transfer Types'),
    terms({
      Outgoing: 'stock that you send to another store.',
      Incoming: 'stock sent to you, to accept or reject.',
      Rejected: 'transfers that the other store refused. Correct them and send them again.',
      'Not Received': 'transfers that you sent and the other store has not accepted yet.',
    }),
  ],
}
