/*
 * Puts a table of store actions through two runs each: one with the demo's ordinary replies, which
 * has to resolve, and one with requests answered by status 500, whose outcome has to match the
 * form in the row. The same rows then supply the payloads for a second table, which checks the
 * query or body that some of the actions send.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { router } from '@/core/navigation/router'
import { useDemo } from '@/testing/demo'
import { chosenPeriod, employee, itSends } from '@/testing/requestTables'
import { store } from '@/store/store'

/** How an action tells that its request failed: to the user and its caller, to its caller alone, or to the user alone. */
type Form = 'fails' | 'ends without a result'

/**
 * Serves as payload and as expected query of `auditVAT`, which passes the period on unchanged.
 */
const period = { from: '2026-01-01', to: '2026-02-01' }
const note = { id: 70900, Note: 'Done', ticketid: 7090 }
const reset = { username: 'shop', password: 'a', confirmPassword: 'a', reset_code: '123456' }

/**
 * A payload has to be good enough for the first run to succeed. The name is also the test's title
 * and the key by which `run` finds the payload, so of two rows with one name `run` would use the
 * first.
 */
const actions: [name: string, payload: unknown, form: Form][] = [
  ['getAllTaxLabels', undefined, 'fails'],
  ['checkZRADetails', '1002345678', 'fails'],
  ['checkZRADetails2', '1002345678', 'fails'],
  ['searchTaxPayers', 'mulonga', 'fails'],
  ['saveSmartInvoiceData', { tpin: '1002345678' }, 'fails'],
  ['getFranchiseStoresByGroup', undefined, 'fails'],
  ['submitSmartInvoiceSignUpDocs', { commitmentForm: '', branchFiles: [] }, 'fails'],
  ['checkIfStoreDocsSubmitted', undefined, 'fails'],
  ['getCommitmentForm', { DB: btoa('mulonga_cairo'), info: {}, storeDBs: [] }, 'fails'],
  ['getZraSupportedCurrencies', undefined, 'fails'],

  ['getOnlineSettings', undefined, 'fails'],
  ['saveBasicSettings', { laybyDuration: 4 }, 'fails'],
  ['getStoreLogo', undefined, 'fails'],
  ['labelApi2', undefined, 'fails'],
  ['labelApi', undefined, 'fails'],
  ['auditVAT', period, 'fails'],
  ['addStoreToCustomer', { storeName: 'Chelston', queryParams: { mainCustomerID: 4100 } }, 'fails'],
  ['requestPasswordReset', 'shop', 'fails'],
  ['resetPassword', reset, 'fails'],

  ['sendEmailDocument', { emails: ['a@b.example'], id: 1, documentType: 'invoice' }, 'fails'],
  ['getEmail', undefined, 'fails'],
  ['saveEmailSetup', { server: 's', port: 25, username: 'u', password: 'p' }, 'fails'],
  ['getAllEmailAddresses', 'mulonga_ndola', 'fails'],
  ['addEmailToStore', { email: 'new@mulonga.example', DB: 'mulonga_ndola' }, 'fails'],
  ['removeEmailFromStore', { email: 'owner@mulonga.example', DB: 'mulonga_ndola' }, 'fails'],

  ...[7, 10, 14, 30, 90].map((days): [string, unknown, Form] => [`last${days}DaysTurnOver`, undefined, 'fails']),

  ['getTicketDetails', 7090, 'fails'],
  ['getTicketByID', 7090, 'fails'],
  ['createNote', note, 'fails'],
  ['addNoteToTicket', note, 'fails'],
  ['updateTicketNote', note, 'fails'],
  ['addDocumentToTicket', { name: 'scan', attachment: 'YQ==', type: 'text/plain', ticketID: 7090 }, 'fails'],
  ['getAttachmentsByTicket', 7090, 'fails'],

  ['isLoyaltyActivated', undefined, 'fails'],
  ['checkLoyaltyBarcode', '29000001', 'fails'],
  ['searchLoyaltyCustomers', 'mwila', 'fails'],
  ['createLoyaltyCustomer', { name: 'Ana', surname: 'Phiri', contact: '0977', email: '', barcode: '1' }, 'fails'],

  ['searchCashups', {}, 'fails'],
  ['searchStoreCashups', {}, 'fails'],
  ['finalizeCashups', [4265], 'fails'],
  ['printStoreCashup', 801, 'fails'],
  ['searchFloat', {}, 'fails'],
  ['updateFloat', { id: 1, Float: 300 }, 'fails'],
]

/**
 * The cast lets names and payloads come from the table, so the compiler doesn't check a payload
 * against its action.
 */
const dispatch = store.dispatch as (name: string, payload?: unknown) => Promise<unknown>

describe('settings, tax, mail, reports, tickets, loyalty and tills', () => {
  const demo = useDemo()
  // `void` matters: Vitest would take a returned function, which a spy is, for a cleanup and call
  // it after the test.
  beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
  // `resetPassword` ends by going to the route named `login`, which must exist for that call to
  // resolve.
  router.addRoute({ name: 'login', path: '/login', component: {} })

  it.each(actions)('%s', async (name, payload, form) => {
    // A rejection here already fails the test, so a later one can be put down to the status 500.
    await dispatch(name, payload)

    demo.controls.behave({ path: '/', status: 500 })
    // Folds both outcomes into one value: null when the action resolved, otherwise the reason it
    // rejected with.
    const failure = await dispatch(name, payload).then(
      () => null,
      (reason: unknown) => reason,
    )
    expect(failure === null ? 'ends without a result' : 'fails').toBe(form)
  })

  // Applies to the tests above as well, since hooks of a `describe` run before each of its tests
  // wherever they stand.
  beforeEach(() => demo.controls.behave({ path: /cashup\/\w+\/search$/, reply: [{ CashupNum: 4265 }] }))
  const run = (action: string) => dispatch(action, actions.find(([name]) => name === action)![1])

  // Each key must be a name in `actions`, or `run` finds no row and throws. The searches get an
  // empty payload, so the expected period comes from elsewhere than the caller.
  itSends(demo, run, {
    auditVAT: { query: period },
    searchCashups: { query: chosenPeriod },
    searchStoreCashups: { query: { ...chosenPeriod, to: '2026-03-16' } },
    searchFloat: { query: chosenPeriod },
    updateFloat: { body: { id: 1, Float: 300, Authorisedby: employee } },
  })
})
