/*
 * Answers what a store asks about taxes: labels, countries, currencies, taxpayers and its sign-up
 * for smart invoicing. The sign-up runs through two pieces of state, a support ticket made when
 * the form is submitted and a flag on the store's info. The status check reads both, and the flag
 * outranks the ticket. Everything else comes from fixed lists or from the registry of stores.
 */
import type { Demo } from '../demo.ts'
import { pdf } from '../printout.ts'
import { ticketsOf } from '../settings/tickets.data.ts'
import { now } from '../world/figures.ts'
import { taxLabels } from './taxLabels.data.ts'
import { taxpayerOf, taxpayers } from './taxpayers.data.ts'

/** The revenue authority, as far as a store deals with it. */
export function taxServices(demo: Demo): void {
  const { backOffice, franchise, merivane, tickets, world } = demo

  backOffice.get('zra_category/:db/getAll', () => taxLabels)
  backOffice.get('currency/maindb/getZraSupportedCountries', () => countries)
  backOffice.get('stores/getByGroup', ({ query }) => world.storeInfos.filter(({ Group }) => Group === query.group))
  // The path is the same as for the countries above, and only the method differs: GET gives
  // countries, POST gives currencies.
  backOffice.post('currency/:db/getZraSupportedCountries', () => currencies)

  // An unknown number is answered with a text instead of an error, so the caller must tell a
  // string from a taxpayer.
  franchise.get(
    'AndroidLogin/TPIN/:tpin',
    ({ params }) => taxpayerOf(params.tpin!) ?? 'Invalid TPIN. Send TPIN: and its ten digits',
  )
  // The registered names are in capitals, so raising the search text makes case irrelevant. A
  // missing name is contained in every one and lists them all.
  franchise.get('zrataxinfo/searchTaxPayer', ({ query }) =>
    taxpayers.filter(({ taxPayerName }) => taxPayerName.includes((query.name ?? '').toUpperCase())),
  )
  franchise.get('GRV/:db/checkSmartInvoicing', ({ store }) => store.info.isSmartInvoicing)
  // The assignment is also the answer: it sets the flag on the store's info and returns true.
  franchise.post('zra_monitoringinfo/:db', ({ store }) => (store.info.isSmartInvoicing = true))

  // Has three outcomes: true once the flag is set, the id of the sign-up ticket while only the
  // form is in, and false before that.
  tickets.get(
    'smartInvoiceOnboard/checkDocumentSubmissionStatus',
    ({ store }) =>
      store.info.isSmartInvoicing ||
      (ticketsOf(demo).where({ storeDB: store.info.StoreDB, title: signUpTitle })[0]?.id ?? false),
  )
  // The status check finds this ticket by `storeDB` and title, so both must be stored just as it
  // looks for them.
  tickets.post('smartInvoiceOnboard/submitDocs', ({ store, body }) =>
    ticketsOf(demo).add({
      title: signUpTitle,
      description: 'The signed commitment form has come in. We will register the device and call you.',
      type: 'consultation',
      platform: body.platform,
      contactName: body.submittedBy,
      store: store.info.StoreName,
      storeDB: store.info.StoreDB,
      status: 'OPEN',
      category: 'Smart Invoice',
      subCategory: 'Sign-up',
      assignedTo: '',
      createdDate: now(),
      dueDate: '',
    }),
  )
  merivane.post('store-registration/export-pdf/smart-invoice', ({ store }) =>
    pdf([
      'Commitment to smart invoicing',
      '',
      `${store.info.StoreName}, TPIN ${store.info.tpin}`,
      '',
      'Signed: ______________________',
    ]),
  )
}

/**
 * Shared by the submission and the status check; with two different titles, a submitted form would
 * never be found.
 */
const signUpTitle = 'Smart Invoice sign-up'

const countries = [
  { code: 'ZM', name: 'ZAMBIA' },
  { code: 'ZA', name: 'SOUTH AFRICA' },
  { code: 'ZW', name: 'ZIMBABWE' },
  { code: 'TZ', name: 'TANZANIA' },
  { code: 'MW', name: 'MALAWI' },
  { code: 'BW', name: 'BOTSWANA' },
  { code: 'NA', name: 'NAMIBIA' },
  { code: 'AO', name: 'ANGOLA' },
  { code: 'CD', name: 'CONGO (DEM. REP.)' },
  { code: 'MZ', name: 'MOZAMBIQUE' },
  { code: 'KE', name: 'KENYA' },
  { code: 'CN', name: 'CHINA' },
  { code: 'IN', name: 'INDIA' },
  { code: 'GB', name: 'UNITED KINGDOM' },
]

/** Currencies that invoices may be written in. */
const currencies = [
  { code: 'ZMW', name: 'ZAMBIAN KWACHA' },
  { code: 'USD', name: 'US DOLLAR' },
  { code: 'ZAR', name: 'SOUTH AFRICAN RAND' },
  { code: 'EUR', name: 'EURO' },
  { code: 'GBP', name: 'POUND STERLING' },
  { code: 'CNY', name: 'YUAN RENMINBI' },
]
