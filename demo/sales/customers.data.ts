/*
 * Makes up the customers that a store's accounts begin with. Fixed lists give the names, and one
 * generator seeded from the store gives everything else, row after row. Because the draws share
 * that generator, adding, removing or moving one changes the values drawn after it.
 */
import { Random } from '../world/random.ts'

export interface Customer {
  /**
   * Key of the customers table, and what sales, payments and documents hold as `customer`.
   */
  Id: string
  Name: string
  Surname: string
  vat: string
  CellNumber: string
  Email: string
  Adress1: string
  Area: string
  country: string
  /**
   * Customers with this or `Archive` set are passed over when the history is written; `blocked`
   * ones do get documents.
   */
  isCash: boolean
  /** Id of the account's currency. */
  currency: number
  DiscountType: string
  DiscountAmount: number
  CreditLimiit: number
  Archive: boolean
  blocked: boolean
  note: string
  lpo: string
  /** What was owed before the records begin. */
  broughtForward: number
}

/**
 * The place in the list decides the `Id`, so a name put in the middle renumbers those behind it,
 * people included.
 */
const businesses = [
  'Chilenje Guest House',
  'Kafue Road Motors',
  'Zambezi Sun Lodge',
  'St. Ignatius Catering',
  'Manda Hill Café',
  'Twikatane Primary School',
  'Mwansa & Sons Hardware',
  'Lusaka Garden Hotel',
  'Bread of Life Bakery',
  'Kamwala Trading',
  'Copperbelt Diggers Canteen',
  "Mama Bwalya's Kitchen",
  'Chainda Clinic',
  'Société Générale d’Alimentation',
  'Müller & Söhne Import',
  '李氏超市 Li Supermarket',
  'مطعم الشام',
  'Ελληνική Ταβέρνα',
  'Kabulonga Girls Hostel',
  'Northmead Butchery',
  'Levy Mall Food Court',
  'Makeni Poultry Farm',
  'Garden City Sports Club',
  'Ibex Hill Nursery',
  'Longacres Press Club',
  'Matero Youth Centre',
  'Olympia Park Deli',
  'Community Kitchen 17/B',
  'Roma Township Council',
  'Woodlands Old Age Home',
  'Chongwe Safari Camp',
  'Kanyama Relief Project',
  'Emmasdale Tuck Shop',
  'Jesmondine Caterers',
  'Rhodes Park Bistro',
  'Avondale Mini Mart',
]
/**
 * Exactly two words each: they are split at the space, and a third word would be lost.
 */
const people = [
  'Grace Mulenga',
  'Peter Sakala',
  'Ruth Chileshe',
  'Isaac Ngoma',
  'Thandiwe Zulu',
  'Moses Kapambwe',
  'Esther Lungu',
  'Brian Siame',
  'Chola Musonda',
  'Mercy Tembo',
  'David Katongo',
  'Agness Phiri',
  'Emmanuel Daka',
  'Beatrice Nkandu',
  'Francis Mumba',
  'Precious Hamoonga',
  'Kennedy Soko',
  'Violet Chanda',
  'Lameck Banda',
  'Charity Mbewe',
  'Joyce Namwinga',
  'Samuel Kasonde',
  'Annie Mweemba',
  'Patrick Simukonda',
]
const areas = ['Lusaka', 'Kabwata', 'Chilenje', 'Woodlands', 'Matero', 'Chongwe', 'Kafue']
const streets = [
  'Cairo Road',
  'Burma Road',
  'Great East Road',
  'Kafue Road',
  'Addis Ababa Drive',
  'Chilimbulu Road',
  'Freedom Way',
]
/**
 * Repeated rows make a kind more likely: 'Normal' holds three of the seven places.
 */
const discounts: [type: string, percent: number][] = [
  ['Normal', 0],
  ['Normal', 0],
  ['Normal', 0],
  ['Price 1', 0],
  ['Price 2', 0],
  ['From Selling', 5],
  ['From Cost', 12],
]

/** Sixty customers: businesses and people, some in dollars or rand, a few blocked, archived or paying cash. */
export function makeCustomers(seed: number): Customer[] {
  const random = new Random(seed * 17)
  // An empty surname is what marks a business further down, where it decides on currency, credit
  // limit and `lpo`.
  const names = [...businesses.map((name) => [name, '']), ...people.map((name) => name.split(' '))]
  return names.map(([Name = '', Surname = ''], index) => {
    const isBusiness = Surname === ''
    const [DiscountType, DiscountAmount] = random.pick(discounts)
    // NFD parts a letter from its accent, so 'Manda Hill Café' becomes 'mandahillcafe'. Lower case
    // has to come before the filter, which would drop capitals. A name without Latin letters
    // leaves nothing, and that customer gets no e-mail address.
    const address = `${Name}${Surname}`
      .normalize('NFD')
      .toLowerCase()
      .replace(/[^a-z]/g, '')
    // Currencies other than 1 go to businesses alone. `broughtForward` can be below 0: a draw of
    // -4 gives -200, a customer who has paid ahead.
    return {
      Id: String(1001 + index),
      Name,
      Surname,
      vat: String(random.whole(1_000_000_000, 1_099_999_999)),
      CellNumber: `+2609${random.pick(['55', '66', '77', '78'])}${random.whole(100_000, 999_999)}`,
      Email: random.chance(0.8) && address ? `${address}@customer.example` : '',
      Adress1: `${random.whole(1, 180)} ${random.pick(streets)}`,
      Area: random.pick(areas),
      country: 'ZM',
      isCash: random.chance(0.06),
      currency: isBusiness && random.chance(0.12) ? random.whole(2, 3) : 1,
      DiscountType,
      DiscountAmount,
      CreditLimiit: isBusiness ? random.whole(5, 60) * 1000 : random.whole(0, 5) * 500,
      Archive: random.chance(0.05),
      blocked: random.chance(0.04),
      note: random.chance(0.15) ? 'Statement by e-mail, every first of the month.' : '',
      lpo: isBusiness && random.chance(0.3) ? `LPO-${random.whole(100, 999)}` : '',
      broughtForward: random.chance(0.5) ? random.whole(-10, 80) * 50 : 0,
    }
  })
}
