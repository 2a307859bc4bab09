/*
 * Answers the settings screens of a store (rules, logo, label layout, mail) and opens new stores.
 * Helpers such as settingsOf and mailAccountOf fetch a table of the given store with its starting
 * rows, and the handlers change the row they get in place, so a later read shows the change. Store
 * names and address live in store.info instead. A new store is modelled on a sister store with the
 * same main customer and put into world.stores.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { StoreData, type StoreInfo } from '../world/world.ts'

/** What a store sets for itself: its rules, names, logo, labels and mail. */
export function settingsServices({
  backOffice,
  franchise,
  franchiseSpring,
  onlineSales,
  subscription,
  world,
  paymentGateway,
}: Demo): void {
  onlineSales.get('settings/:db/Online', ({ store }) => settingsOf(store))
  onlineSales.post('admin/systemsettings/max-offline-hours', ({ body }) => {
    // Sets the hours in each store of the main customer, not just in one. Both sides become text,
    // so 7 and "7" match.
    for (const store of world.stores.values())
      if (String(store.info.mainCustomerID) === String(body.mainCustomerId))
        settingsOf(store).maxOfflineHours = body.hours
    return { success: true }
  })
  franchise.get('systemsetting/:db', ({ store }) => {
    const { priceMakesPrice, maxOfflineHours } = settingsOf(store)
    return { priceMakesPrice, maxOfflineHours }
  })
  franchiseSpring.post('settings/:db/saveBasicSettings', ({ store, body }) => {
    // A field missing from the form keeps its stored value, and a boolean is stored as 1 or 0:
    // allowBelowZero true becomes AllowBelowZero 1. Form fields outside savedAs do not reach the
    // settings.
    for (const [field, name] of Object.entries(savedAs))
      if (body[field] !== undefined)
        settingsOf(store)[name] = typeof body[field] === 'boolean' ? Number(body[field]) : body[field]
    const { storeName, storeReference, contact, storeAddress, storeAddress2 } = body
    // An empty storeReference keeps the present StoreName. Tickets copied the old name when they
    // were made and do not follow.
    Object.assign(store.info, {
      StoreName: storeReference || store.info.StoreName,
      registeredName: storeName,
      cell: contact,
      address: storeAddress,
      town: storeAddress2,
    })
    return { success: true }
  })
  franchiseSpring.get('settings/:db/getLogo', ({ store }) => Response.json(settingsOf(store).logo))
  // Here the logo travels as a data URL inside an object, or as null when there is none; the route
  // above sends the bare base64 text.
  paymentGateway.get('settings/:db/getLogo', ({ store }) => {
    const { logo } = settingsOf(store)
    return { logo: logo ? `data:image/png;base64,${logo}` : null }
  })
  franchiseSpring.post('settings/:db/addLogo', async ({ store, body }) => {
    if (!(body.file instanceof Blob)) throw refuse(400, 'No picture was sent')
    // Stored without a data prefix, because the payment gateway's getLogo puts one in front.
    settingsOf(store).logo = Buffer.from(await body.file.arrayBuffer()).toString('base64')
    return { success: true }
  })
  // Invoices hold the VAT of their lines already: there is nothing to correct.
  onlineSales.get('invoice/:db/auditVATInvoices', ({ query }) => ({ success: true, ...query, corrected: 0 }))

  backOffice.get('labels/:db/getLabelSetup', ({ store }) =>
    labelFieldsOf(store).rows.map((field) => ({ ...field, width: 38, height: 25 })),
  )
  // An empty layout is answered with a message object instead of an empty list; the Ndola store
  // starts that way.
  backOffice.get('labels/:db/getAllLabelFields', ({ store }) =>
    labelFieldsOf(store).rows.length ? labelFieldsOf(store).rows : { message: 'LabelFields not found' },
  )
  backOffice.put(
    'labels/:db/updateLabelFields',
    ({ store, query, body }) =>
      labelFieldsOf(store).change(query.id, body) ?? refuse(404, `There is no label field ${query.id}`),
  )

  mail()

  subscription.post('customerUpdate/addStoreWithSubscription/:mainCustomer', ({ params, body }) => {
    // The sister also keeps the createdStores table. A Map runs in order of insertion, so a new
    // store comes behind her and a repeated request meets the same sister.
    const sister = [...world.stores.values()].find(({ info }) => String(info.mainCustomerID) === params.mainCustomer)
    if (!sister) throw refuse(404, `There is no customer ${params.mainCustomer}`)
    const created = sister.table<{ localid: string; info: StoreInfo }>('createdStores')
    // A request repeated with the same localid gets the first answer and opens no second store.
    // Without a localid each request opens one.
    const [sentBefore] = body.localid ? created.where({ localid: body.localid }) : []
    if (sentBefore) return sentBefore.info
    // With three stores the next gets id 4, CustomerID 4104 and StoreDB mulonga_4. The number
    // stays unique as long as no store leaves the map.
    const count = world.stores.size + 1
    // The spread comes first: what is not named below it, such as Group and mainCustomerID, is
    // taken from the sister.
    const info: StoreInfo = {
      ...sister.info,
      id: count,
      CustomerID: 4100 + count,
      StoreDB: `mulonga_${count}`,
      StoreName: body.storeReference || body.storeName,
      registeredName: body.storeName,
      mainBranch: false,
      tpin: body.tpin ?? sister.info.tpin,
      address: body.address ?? sister.info.address,
      town: body.address2 ?? sister.info.town,
      cell: body.Cell ?? sister.info.cell,
    }
    // The map key must equal info.StoreDB, since the ticket search looks stores up by that name.
    world.stores.set(info.StoreDB, new StoreData(info, sister.itemCount, sister.seed + count))
    created.add({ localid: body.localid, info })
    return info
  })
  franchise.post('SetTrellanUser/:username/forgotPasswordRequest', () => ({ success: true }))
  // The code is always 123456.
  franchise.post('SetTrellanUser/:username/resetPassword', ({ body }) => {
    if (body.reset_code !== '123456') throw refuse(400, 'Invalid reset code')
    if (body.password !== body.confirmPassword) throw refuse(400, 'The passwords differ')
    return { success: true }
  })

  function mail() {
    franchise.get('emailrecord/:db/getEmailSettings', ({ store }) => mailAccountOf(store))
    franchise.post('emailrecord/:db/setEmailSettings', ({ store, body }) => Object.assign(mailAccountOf(store), body))
    franchise.get('emailrecord/:db/getAllEmailAddresses', ({ store }) =>
      addressesOf(store).rows.map(({ email }) => email),
    )
    franchise.post('emailrecord/:db/addEmailToStore', ({ store, body }) =>
      addressesOf(store).add({ email: body.email }),
    )
    franchise.delete('emailrecord/:db/removeEmailFromStore', ({ store, query }) => {
      if (!addressesOf(store).remove(query.email)) throw refuse(404, `${query.email} is not linked to this store`)
      return { success: true }
    })
    franchise.post('emailrecord/:db/sendEmailDocument', ({ store, body }) => {
      if (!body.emails?.length) throw refuse(400, 'No address was given')
      // The mail is only noted in the store's sentMail table; nothing here sends it.
      store.table('sentMail').add(body)
      return { success: true, message: 'Sent' }
    })
  }
}

/** What the form calls a setting, and what the service calls it when it is read. */
const savedAs = {
  allowBelowZero: 'AllowBelowZero',
  checkDigit: 'checkDigit',
  useSeperateLine: 'SeperateLine',
  printLogo: 'LogoPrintReceipt',
  printDoubleInv: 'PrintDoubleInv',
  allowOfflineInvoicing: 'AllowOfflineInvoicing',
  hideNextSale: 'HideNextSale',
  priceExclTourismLevy: 'priceExclTourismLevy',
  laybyDuration: 'laybyDuration',
  includeSorvantaInAnalytics: 'IncludeSorvantaInAnalytics',
  invoiceMessage: 'Message',
  termsAndConditions: 'laybyTerms',
  priceMakesPrice: 'priceMakesPrice',
  maxOfflineHours: 'maxOfflineHours',
  tpin: 'vatNumber',
}

/**
 * Callers assign to the returned row itself, so it has to be the stored one and not a copy. The
 * tax number comes from store.info when the row is made; a tpin saved later changes this row and
 * leaves store.info alone.
 */
const settingsOf = (store: StoreData) =>
  store.table<Record<string, unknown>>('settings', () => [
    {
      vatNumber: store.info.tpin,
      AllowBelowZero: 0,
      checkDigit: 1,
      SeperateLine: 0,
      LogoPrintReceipt: 1,
      PrintDoubleInv: 0,
      AllowOfflineInvoicing: 1,
      HideNextSale: 0,
      priceExclTourismLevy: 0,
      IncludeSorvantaInAnalytics: 0,
      laybyDuration: 3,
      Message: 'Thank you for shopping fresh!',
      posType: 'thermal',
      priceMakesPrice: true,
      maxOfflineHours: 8,
      laybyTerms: 'A deposit of 30 % holds the goods. They are yours when the last payment is made.',
      logo,
    },
  ]).rows[0]!

/** Where the parts of a shelf label stand. Ndola prints the labels as they come. */
const labelFieldsOf = (store: StoreData) =>
  store.table('labelFields', () =>
    store.info.StoreDB === 'mulonga_ndola'
      ? []
      : [
          { id: 1, type: 'Description', size: 8, x: 2, y: 3 },
          { id: 2, type: 'Barcode', size: 2, x: 2, y: 9 },
          { id: 3, type: 'SellingPrice', size: 16, x: 14, y: 21 },
        ],
  )

const mailAccountOf = (store: StoreData) =>
  store.table('mailAccount', () => [
    { id: 1, server: 'smtp.mulonga.example', port: 587, username: 'shop@mulonga.example', password: '' },
  ]).rows[0]!

/**
 * The address itself is the key of this table, so removal takes its text and not an id.
 */
const addressesOf = (store: StoreData) =>
  store.table<{ email: string }>(
    'reportAddresses',
    () => [{ email: 'owner@mulonga.example' }, { email: 'accounts@mulonga.example' }],
    'email',
  )

const logo =
  'iVBORw0KGgoAAAANSUhEUgAAACgAAAAoCAMAAAC7IEhfAAAACVBMVEX///8fek3///9Wc0ePAAAAh0lEQVR42rXUSw6AQAgDUNr7H9qNMUZKYUhk6wvzk0ZsC3fNVGORasg0BWby85ksZHLUPbOjXB0ewjWULdFBuIYCasd8mwVkA1lCdTNy7R3kC9JA/gune8QahobwT/hANBAOhoB6FN0UlL+4hHJmLAwP9WCzOHGSjZuH1Dz25kF6EM0HYW/qAnxpBR/LHEFcAAAAAElFTkSuQmCC'
