import { beforeEach, describe, expect, it, vi } from 'vitest'
import { isClassified } from '@/core/failures/errorHandler'
import { router } from '@/core/navigation/router'
import { useDemo } from '@/testing/demo'
import { chosenPeriod, employee, itSends, workstation } from '@/testing/requestTables'
import { store } from '@/store/store'

/** How an action tells that its request failed: to the user and its caller, to its caller alone, or to the user alone. */
type Form = 'shown' | 'passed on' | 'absorbed'

const period = { from: '2026-01-01', to: '2026-02-01' }
const note = { id: 70900, Note: 'Done', ticketid: 7090 }
const reset = { username: 'shop', password: 'a', confirmPassword: 'a', reset_code: '123456' }

const actions: [name: string, payload: unknown, form: Form][] = [
  ['getAllTaxLabels', undefined, 'shown'],
  ['checkZRADetails', '1002345678', 'shown'],
  ['checkZRADetails2', '1002345678', 'passed on'],
  ['searchTaxPayers', 'mulonga', 'shown'],
  ['saveSmartInvoiceData', { tpin: '1002345678' }, 'shown'],
  ['getFranchiseStoresByGroup', undefined, 'shown'],
  ['submitSmartInvoiceSignUpDocs', { commitmentForm: '', branchFiles: [] }, 'shown'],
  ['checkIfStoreDocsSubmitted', undefined, 'passed on'],
  ['getCommitmentForm', { DB: btoa('mulonga_cairo'), info: {}, storeDBs: [] }, 'shown'],
  ['getZraSupportedCurrencies', undefined, 'passed on'],

  ['getOnlineSettings', undefined, 'shown'],
  ['saveBasicSettings', { laybyDuration: 4 }, 'shown'],
  ['getStoreLogo', undefined, 'passed on'],
  ['labelApi2', undefined, 'shown'],
  ['labelApi', undefined, 'shown'],
  ['auditVAT', period, 'shown'],
  ['addStoreToCustomer', { storeName: 'Chelston', queryParams: { mainCustomerID: 4100 } }, 'shown'],
  ['requestPasswordReset', 'shop', 'shown'],
  ['resetPassword', reset, 'shown'],

  ['sendEmailDocument', { emails: ['a@b.example'], id: 1, documentType: 'invoice' }, 'passed on'],
  ['getEmail', undefined, 'shown'],
  ['saveEmailSetup', { server: 's', port: 25, username: 'u', password: 'p' }, 'shown'],
  ['getAllEmailAddresses', 'mulonga_ndola', 'shown'],
  ['addEmailToStore', { email: 'new@mulonga.example', DB: 'mulonga_ndola' }, 'shown'],
  ['removeEmailFromStore', { email: 'owner@mulonga.example', DB: 'mulonga_ndola' }, 'shown'],

  ...[7, 10, 14, 30, 90].map((days): [string, unknown, Form] => [`last${days}DaysTurnOver`, undefined, 'shown']),

  ['getTicketDetails', 7090, 'shown'],
  ['getTicketByID', 7090, 'shown'],
  ['createNote', note, 'shown'],
  ['addNoteToTicket', note, 'shown'],
  ['updateTicketNote', note, 'shown'],
  ['addDocumentToTicket', { name: 'scan', attachment: 'YQ==', type: 'text/plain', ticketID: 7090 }, 'shown'],
  ['getAttachmentsByTicket', 7090, 'shown'],

  ['isLoyaltyActivated', undefined, 'shown'],
  ['checkLoyaltyBarcode', '29000001', 'shown'],
  ['searchLoyaltyCustomers', 'mwila', 'shown'],
  ['createLoyaltyCustomer', { name: 'Ana', surname: 'Phiri', contact: '0977', email: '', barcode: '1' }, 'shown'],

  ['searchCashups', {}, 'shown'],
  ['searchStoreCashups', {}, 'shown'],
  ['finalizeCashups', [4265], 'shown'],
  ['printStoreCashup', 801, 'shown'],
  ['searchFloat', {}, 'shown'],
  ['updateFloat', { id: 1, Float: 300 }, 'shown'],
]

const dispatch = store.dispatch as (name: string, payload?: unknown) => Promise<unknown>

describe('settings, tax, mail, reports, tickets, loyalty and tills', () => {
  const demo = useDemo()
  beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
  router.addRoute({ name: 'login', path: '/login', component: {} })

  it.each(actions)('%s', async (name, payload, form) => {
    await dispatch(name, payload)

    demo.controls.behave({ path: '/', status: 500 })
    const failure = await dispatch(name, payload).then(
      () => null,
      (reason: unknown) => reason,
    )
    expect(failure === null ? 'absorbed' : isClassified(failure) ? 'shown' : 'passed on').toBe(form)
  })

  const run = (action: string) => dispatch(action, actions.find(([name]) => name === action)![1])

  itSends(demo, run, {
    auditVAT: { query: period },
    searchCashups: { query: chosenPeriod },
    searchStoreCashups: { query: chosenPeriod },
    searchFloat: { query: chosenPeriod },
    finalizeCashups: { body: { cashupNumbers: [4265], user: employee, pc: workstation } },
    updateFloat: { body: { id: 1, Float: 300, Authorisedby: employee } },
  })
})
