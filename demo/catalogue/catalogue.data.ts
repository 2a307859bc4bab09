/*
 * Turns a hand-written table of departments into a catalogue of stock items, and changes the
 * quantity of an item afterwards. The table is flattened into kinds, each kind is crossed into
 * products by name, brand and size, and makeCatalogue picks one product for each index and has
 * makeItem add codes, prices and quantities. Codes and names follow from the index alone, while
 * prices, levels and quantities come from one seeded Random passed from item to item. The order
 * and number of its draws therefore matter: one more draw for an early item changes the figures of
 * those after it.
 */
import type { StockItemRecord } from '../../src/store/catalogue/stockItem.ts'
import { Random } from '../world/random.ts'

/**
 * The code is narrowed to text here, because leading zeros and the last digits of a code count
 * elsewhere.
 */
export interface StockItem extends StockItemRecord {
  PLU: string
  /**
   * Lets a field be read by a name known only at run time, as the sorting of stock lists does.
   * Such a value is unknown until it is checked or converted.
   */
  [field: string]: unknown
}

/** Stock comes and goes through here. */
export function changeQuantity(item: StockItem, by: number): void {
  // Rounding to three decimals keeps weights exact to the gram and stops binary fractions from
  // piling up: 0.1 + 0.2 is stored as 0.3, not 0.30000000000000004. There is no floor, so taking 5
  // from 3 leaves -2. A NonStock item keeps its quantity whatever is sold.
  if (!item.StockSetting.NonStock) item.QTY = Number((item.QTY + by).toFixed(3))
}

/**
 * One row of the table stands for many products: three names, three brands and three sizes make
 * 27.
 */
interface Kind {
  sub: string
  /**
   * Empty where the department has no third level; the category list then makes no row for it.
   */
  sub2: string
  /** What it is, in the words of a shelf label. */
  names: string[]
  brands: string[]
  sizes: string[]
  /**
   * Both bounds are spread into random.between, so the lower one comes first. They are costs, to
   * which makeItem adds VAT and margin.
   */
  cost: [from: number, to: number]
  /**
   * Left out, it becomes 'A', the only label for which makeItem adds 16% to the cost.
   */
  tax?: string
  /** Sold by weight. */
  weighed?: boolean
}

/**
 * The keys are the main department names. The starting categories of a store are built from this
 * same table, so items and categories agree on spelling. Adding, removing or moving an entry
 * changes the list of products, and with it which product an index stands for.
 */
export const departments: Record<string, Kind[]> = {
  Groceries: [
    {
      sub: 'Staples',
      sub2: 'Mealie Meal',
      names: ['Breakfast Mealie Meal', 'Roller Meal', 'Samp'],
      brands: ['Chisomo', 'Golden Ear', 'Kafue Mills'],
      sizes: ['5kg', '10kg', '25kg'],
      cost: [70, 260],
      tax: 'C3',
    },
    {
      sub: 'Staples',
      sub2: 'Rice & Pasta',
      names: ['Long Grain Rice', 'Mongu Rice', 'Macaroni', 'Spaghetti'],
      brands: ['Barotse', 'Luena', 'Casa'],
      sizes: ['500g', '1kg', '2kg', '5kg'],
      cost: [16, 140],
    },
    {
      sub: 'Staples',
      sub2: 'Sugar & Flour',
      names: ['White Sugar', 'Brown Sugar', 'Cake Flour', 'Bread Flour'],
      brands: ['Nakambala Gold', 'Chisomo'],
      sizes: ['500g', '1kg', '2kg', '10kg'],
      cost: [14, 190],
    },
    {
      sub: 'Cooking',
      sub2: 'Oils',
      names: ['Sunflower Oil', 'Vegetable Oil', 'Olive Oil'],
      brands: ['Zesta', 'Amanita', 'Sunfield'],
      sizes: ['750ml', '2L', '5L'],
      cost: [32, 230],
    },
    {
      sub: 'Cooking',
      sub2: 'Sauces & Spices',
      names: ['Tomato Sauce', 'Chilli Sauce', 'Curry Powder', 'Chicken Spice', 'Salt'],
      brands: ['Rivonia', 'Zesta', 'Mama Joy'],
      sizes: ['100g', '375ml', '700ml'],
      cost: [8, 45],
    },
    {
      sub: 'Tinned Food',
      sub2: 'Vegetables',
      names: ['Baked Beans', 'Sweetcorn', 'Chopped Tomatoes', 'Garden Peas'],
      brands: ['Harvest Hill', 'Rivonia'],
      sizes: ['210g', '410g'],
      cost: [12, 28],
    },
    {
      sub: 'Breakfast',
      sub2: 'Cereals',
      names: ['Corn Flakes', 'Instant Porridge', 'Rolled Oats', 'Wheat Biscuits'],
      brands: ['Sunrise', 'Mama Joy'],
      sizes: ['250g', '500g', '1kg'],
      cost: [22, 95],
    },
    {
      sub: 'Breakfast',
      sub2: 'Tea & Coffee',
      names: ['Black Tea Bags', 'Rooibos Tea', 'Instant Coffee', 'Ground Coffee'],
      brands: ['Kawambwa Leaf', 'Northern Hills'],
      sizes: ['50s', '100s', '100g', '250g'],
      cost: [18, 120],
    },
  ],
  Beverages: [
    {
      sub: 'Soft Drinks',
      sub2: 'Fizzy',
      names: ['Orange Fizz', 'Cola', 'Ginger Beer', 'Lemonade', 'Cream Soda'],
      brands: ['Maheu Bros', 'Zambezi Pop', 'Kariba'],
      sizes: ['300ml', '500ml', '2L'],
      cost: [5, 26],
    },
    {
      sub: 'Soft Drinks',
      sub2: 'Juice',
      names: ['Mango Juice', 'Orange Juice', 'Guava Nectar', 'Apple Juice'],
      brands: ['Harvest Hill', 'Luangwa Gold'],
      sizes: ['200ml', '1L', '5L'],
      cost: [7, 98],
    },
    {
      sub: 'Water',
      sub2: '',
      names: ['Still Water', 'Sparkling Water'],
      brands: ['Manzi Pure', 'Aqua Falls'],
      sizes: ['500ml', '750ml', '1.5L', '5L'],
      cost: [3, 22],
    },
    {
      sub: 'Traditional',
      sub2: '',
      names: ['Maheu Banana', 'Maheu Vanilla', 'Munkoyo'],
      brands: ['Maheu Bros', 'Mama Joy'],
      sizes: ['350ml', '500ml'],
      cost: [5, 11],
    },
  ],
  'Dairy & Eggs': [
    {
      sub: 'Milk',
      sub2: '',
      names: ['Fresh Milk', 'Long Life Milk', 'Sour Milk', 'Skimmed Milk'],
      brands: ['Parmawest', 'Choma Dairy'],
      sizes: ['500ml', '1L', '2L'],
      cost: [11, 46],
      tax: 'C3',
    },
    {
      sub: 'Yoghurt & Cheese',
      sub2: '',
      names: ['Strawberry Yoghurt', 'Plain Yoghurt', 'Cheddar Cheese', 'Gouda', 'Salted Butter'],
      brands: ['Choma Dairy', 'Kalundu'],
      sizes: ['150g', '250g', '500g', '1kg'],
      cost: [9, 150],
    },
    {
      sub: 'Eggs',
      sub2: '',
      names: ['Large Eggs', 'Medium Eggs'],
      brands: ['Chibombo Farm'],
      sizes: ['6s', '12s', '30s'],
      cost: [13, 68],
      tax: 'C3',
    },
  ],
  Butchery: [
    {
      sub: 'Beef',
      sub2: '',
      names: ['Beef Mixed Cut', 'Rump Steak', 'T-Bone', 'Beef Mince', 'Oxtail', 'Beef Sausage'],
      brands: ['Kalomo Ranch'],
      sizes: ['per kg'],
      cost: [62, 145],
      weighed: true,
    },
    {
      sub: 'Poultry',
      sub2: '',
      names: ['Whole Chicken', 'Chicken Thighs', 'Chicken Wings', 'Village Chicken', 'Gizzards'],
      brands: ['Chibombo Farm'],
      sizes: ['per kg'],
      cost: [48, 110],
      weighed: true,
    },
    {
      sub: 'Fish',
      sub2: '',
      names: ['Bream', 'Dried Kapenta', 'Buka Buka', 'Tiger Fish'],
      brands: ['Kariba Catch', 'Lake Mweru'],
      sizes: ['per kg'],
      cost: [55, 210],
      weighed: true,
    },
  ],
  'Fruit & Vegetables': [
    {
      sub: 'Vegetables',
      sub2: '',
      names: ['Tomatoes', 'Onions', 'Irish Potatoes', 'Rape', 'Chibwabwa', 'Cabbage', 'Green Pepper', 'Okra'],
      brands: ['Mkushi Growers'],
      sizes: ['per kg', 'bundle', 'pocket'],
      cost: [4, 75],
      tax: 'C3',
    },
    {
      sub: 'Fruit',
      sub2: '',
      names: ['Bananas', 'Oranges', 'Apples', 'Mangoes', 'Pawpaw', 'Watermelon', 'Avocado'],
      brands: ['Mkushi Growers', 'Chongwe Orchards'],
      sizes: ['per kg', 'each', '1.5kg bag'],
      cost: [5, 60],
      tax: 'C3',
    },
  ],
  Bakery: [
    {
      sub: 'Bread',
      sub2: '',
      names: ['White Bread', 'Brown Bread', 'Rolls', 'French Loaf'],
      brands: ['Mulonga Bakery'],
      sizes: ['600g', '700g', '6s'],
      cost: [10, 22],
      tax: 'C3',
    },
    {
      sub: 'Cakes',
      sub2: '',
      names: ['Scones', 'Queen Cakes', 'Doughnuts', 'Sponge Cake', 'Fritters'],
      brands: ['Mulonga Bakery'],
      sizes: ['4s', '6s', 'each'],
      cost: [6, 85],
    },
  ],
  Household: [
    {
      sub: 'Cleaning',
      sub2: '',
      names: ['Washing Powder', 'Dish Washing Liquid', 'Bleach', 'Floor Polish', 'Scouring Pads'],
      brands: ['Boomerang', 'Brite', 'Sunshine'],
      sizes: ['250g', '750ml', '1kg', '2kg'],
      cost: [9, 96],
    },
    {
      sub: 'Paper',
      sub2: '',
      names: ['Toilet Paper', 'Kitchen Towel', 'Tissues'],
      brands: ['Softleaf', 'Brite'],
      sizes: ['1s', '4s', '9s', '18s'],
      cost: [5, 120],
    },
    {
      sub: 'Kitchen',
      sub2: '',
      names: ['Enamel Plate', 'Plastic Basin', 'Charcoal Brazier', 'Candles', 'Matches'],
      brands: ['Kitwe Ware', 'Brite'],
      sizes: ['small', 'medium', 'large'],
      cost: [3, 140],
    },
  ],
  'Health & Beauty': [
    {
      sub: 'Body Care',
      sub2: '',
      names: ['Bath Soap', 'Body Lotion', 'Petroleum Jelly', 'Roll-On', 'Toothpaste'],
      brands: ['Moonglow', 'Shea & Co', 'Brite'],
      sizes: ['50ml', '100g', '200ml', '400ml'],
      cost: [8, 92],
    },
    {
      sub: 'Baby',
      sub2: '',
      names: ['Nappies', 'Baby Wipes', 'Baby Powder', 'Infant Cereal'],
      brands: ['Tiny Steps', 'Mama Joy'],
      sizes: ['24s', '60s', '250g'],
      cost: [28, 260],
    },
  ],
}

/**
 * Each kind carries its department from here on, since the products made from it no longer know
 * the key they came from.
 */
const kinds = Object.entries(departments).flatMap(([department, list]) => list.map((kind) => ({ department, ...kind })))

/** Every name with every brand and size first; larger catalogues go round again with a pack mark. */
export function makeCatalogue(count: number, seed: number): StockItem[] {
  // The seed reaches only the random figures. Two catalogues of different seeds share codes and
  // descriptions index by index, but differ in costs, prices and quantities.
  const random = new Random(seed * 7)
  const products = kinds.flatMap((kind) =>
    kind.names.flatMap((name) =>
      kind.brands.flatMap((brand) => kind.sizes.map((size) => ({ kind, name, brand, size }))),
    ),
  )
  return Array.from({ length: count }, (_, index) => {
    // Strides through the products so that neighbouring items come from different departments. The
    // table makes 728 products, so index 1 takes product 7919 % 728 = 639 and index 2 takes 550.
    // Because 7919 is prime and 728 is no multiple of it, each product comes up once before the
    // first is repeated. A table whose product count were a multiple of 7919 would give the same
    // product every time.
    const { kind, name, brand, size } = products[(index * 7919) % products.length]!
    // Zero for the first 728 items, which get no pack mark. Index 728 starts round 1 and is marked
    // 'Twin 1'; round 5 gives 'Value 1' and round 6 'Twin 2', so repeated products still differ in
    // description.
    const round = Math.floor(index / products.length)
    const item = makeItem(
      index,
      kind,
      `${brand} ${name} ${size}${round ? ` ${packs[round % packs.length]} ${Math.ceil(round / packs.length)}` : ''}`,
      size,
      random,
    )
    // Now and then an item was sold before its delivery was booked.
    return index % 397 === 396 ? { ...item, QTY: -1 - (index % 5) } : item
  })
}

/**
 * The position counts: the round number modulo the length picks the word, so reordering the list
 * renames the items of later rounds.
 */
const packs = ['Value', 'Twin', 'Family', 'Promo', 'Bulk']

function makeItem(
  index: number,
  kind: (typeof kinds)[number],
  Description: string,
  size: string,
  random: Random,
): StockItem {
  // Weighed goods get a short code, such as 2005 for index 5, and the rest a thirteen-digit
  // barcode. The index is part of both, which keeps codes distinct within a catalogue.
  const PLU = kind.weighed ? String(2000 + index) : ean13(600_100_000_000 + index * 37)
  const InclCost = random.between(...kind.cost)
  const TaxLabels = kind.tax ?? 'A'
  const withVat = TaxLabels === 'A' ? 1.16 : 1
  // Cost with VAT, times a margin factor, rounded to the nearest half. A cost of 100 with label
  // 'A' and a factor of 1.2 gives 139.2, which doubles to 278.4, rounds to 278 and ends as 139. GP
  // below is then 100 - 11600 / 139 = 16.55, a share of the selling price and not of the cost.
  const SellingIncl = Math.round(InclCost * withVat * random.between(1.12, 1.42) * 2) / 2
  const wholesale = (share: number) => Number((SellingIncl * share).toFixed(2))
  // About six in ten items get 0, meaning no minimum, and then a maximum of 0 as well. Otherwise
  // the maximum is four times the minimum, so 10 goes with 40.
  const minLevel = random.chance(0.4) ? random.whole(4, 24) : 0
  // The code is stored twice, here and as StockCode in the settings. A CookingLink of 1 ties beef
  // to the first starting cooking instruction, and 0 ties an item to none. Roughly one item in 25
  // starts sold out; weighed goods have quantities with three decimals, others whole ones.
  return {
    PLU,
    Description,
    Description2: kind.weighed ? 'KG' : size,
    Department: kind.department,
    SubDep: kind.sub,
    Subdep2: kind.sub2,
    TaxLabels,
    InclCost,
    SellingIncl,
    Price1: wholesale(0.97),
    Price2: wholesale(0.95),
    Price3: 0,
    Price4: 0,
    Price5: 0,
    GP: Number((100 - (InclCost * withVat * 100) / SellingIncl).toFixed(2)),
    QTY: random.chance(0.04) ? 0 : kind.weighed ? random.between(2, 60, 3) : random.whole(1, 180),
    Shelf: random.whole(1, 40),
    FastLine: random.chance(0.03) ? 1 : 0,
    archived: false,
    Deleted: false,
    currency: 1,
    countryOfOrigin: 'ZM',
    consignement: false,
    consignmentSupplier: '',
    package_unit: null,
    unit_of_measure: null,
    CreatedDate: '2025-02-03 08:00:00',
    StockSetting: {
      StockCode: PLU,
      AskForPrice: false,
      getQtyFromPrice: false,
      askForDesc: false,
      askForPriceDesc: false,
      NonStock: false,
      password_protected: false,
      mtv: 0,
      BB: kind.weighed ? 4 : 0,
      prep_time: 0,
      order_location: 0,
      CookingLink: kind.sub === 'Beef' ? 1 : 0,
      Scale: Boolean(kind.weighed),
      WeighedBC: false,
      OfCase: false,
      CaseItem: false,
      caseItem: false,
      Made: kind.department === 'Bakery',
      Printer: '0',
      minLevel,
      maxLevel: minLevel ? minLevel * 4 : 0,
      Empty: false,
      tourism: false,
      lpoVatPreprocessed: false,
      hotKey: 0,
    },
  }
}

/** A barcode that scanners accept: twelve digits and their check digit. */
function ean13(number: number): string {
  const digits = String(number).padStart(12, '0').slice(0, 12)
  // Digits at even positions, counted from zero, weigh 1 and those at odd positions 3. For
  // 600100000037 that is 6 + 3 + 3 + 21 = 33, so the check digit is 7.
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0)
  // The outer remainder matters when the sum ends in 0: 10 - 0 would add two digits, and it turns
  // that 10 into 0.
  return digits + ((10 - (sum % 10)) % 10)
}
