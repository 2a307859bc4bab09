/*
 * Answers the payments partner's routes from the store's own tables, without calling a partner. An
 * employee is linked to petty cash in two steps: login checks the password and remembers who is
 * waiting, then verify checks the code and writes the link that link-status reads. Expense
 * requests have to carry the key of their branch, which the by-store route hands out.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { now } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'

interface ExpenseRequest {
  id: number
  branchId: number
  amount: number
  status: 'PENDING'
  created: string
}

/** The payments partner: petty cash that a manager approves, cash-outs and payment links. */
export function paymentsPartnerServices({
  franchise,
  franchiseLegacy,
  paymentGateway,
  pettyCash,
  subscription,
  world,
}: Demo): void {
  // A store without a partner account gets an empty object rather than an error.
  subscription.get('customerUpdate/getTrellanDetails/:db', ({ store }) => partnerAccountsOf(store).rows[0] ?? {})
  franchise.post('SetTrellanUser/:db', ({ store, body: { id, username, password } }) => {
    if (!username || !password) throw refuse(400, 'Please give a user name and a password')
    // Only the user name is written to the account; the password has to be present but is not
    // kept.
    if (!partnerAccountsOf(store).change(id, { username })) throw refuse(404, 'This store has no partner account')
    return { success: true }
  })
  franchiseLegacy.post('email/sendTrellanSignUp', () => ({ success: true }))

  pettyCash.get('api/branches/by-store/:customer', ({ params }) => {
    // The id in the path is text, so the store's id is compared as text.
    const info = world.storeInfos.find(({ CustomerID }) => String(CustomerID) === params.customer)
    if (!info) throw refuse(404, 'Unknown store')
    const { id, StoreDB, StoreName, CustomerID, mainCustomerID } = info
    return {
      id,
      StoreDB,
      StoreName,
      CustomerID,
      mainCustomerID,
      hasAccount: true,
      business_api_key: businessKey(id),
      trellan_api_key: `partner-${id}`,
    }
  })
  // Natasha works with petty cash from the start, and Mutinta is linked but may not ask for any.
  // Others link themselves with their PIN and the code 123456.
  pettyCash.get('store-link/emp/:employee/link-status', ({ store, params }) => {
    const employee = store.employees.find(params.employee)
    const linked = links(store).find(params.employee) !== undefined
    // A linked storeman still gets `can_create_expense_request` as false. The petty cash id is
    // 5000 plus the employee's: 106 becomes 5106.
    return {
      success: true,
      linked,
      permissions: { can_create_expense_request: linked && employee?.Type !== 'Storeman' },
      pettyUserId: linked ? 5000 + Number(params.employee) : null,
      username: employee?.Username ?? '',
    }
  })
  pettyCash.post('auth/login', ({ body }) => {
    const store = world.storeOf(body.storeDB)
    const employee = store.employees.find(body.storeUserId)
    // An unknown employee and a wrong password get the same answer.
    if (!employee || employee.password !== body.password) return { success: false, message: 'Invalid credentials' }
    waiting.set(body.username, { store, employee: employee.id })
    return { success: true }
  })
  pettyCash.post('auth/verify', ({ body }) => {
    // Needs a login under the same user name first; without one the answer is the same as for a
    // wrong code.
    const login = waiting.get(body.username)
    if (!login || body.otp !== '123456') return { success: false, message: 'Invalid OTP' }
    links(login.store).add({ id: login.employee })
    return { success: true }
  })
  // The handlers above read this when a request comes in, by which time it is set. Another login
  // under the same user name replaces the one before.
  const waiting = new Map<string, { store: StoreData; employee: string }>()

  pettyCash.post('api/expense-requests/create', ({ body, headers }) => {
    if (headers.get('x-api-key') !== businessKey(body.branchId)) throw refuse(401, 'Invalid API key')
    // The id is compared strictly, so the body has to give the branch as a number.
    const store = world.storeOf(world.storeInfos.find(({ id }) => id === body.branchId)?.StoreDB)
    // Status and time are set after the spread, so values sent in the body cannot replace them.
    return {
      success: true,
      data: store.table<ExpenseRequest>('expenseRequests').add({ ...body, status: 'PENDING', created: now() }),
    }
  })
  pettyCash.get('api/trellan/payment/account-types', () => ({
    success: true,
    data: ['AIRTEL_DEPOSIT', 'MTN_DEPOSIT', 'ZAMTEL_DEPOSIT', 'BANK_TRANSFER', 'CASH'],
  }))
  pettyCash.post('api/trellan/payment/incoming', ({ body }) => {
    if (body.otp !== '123456') throw refuse(400, 'The code is wrong or has expired')
    // The number is the last eight digits of the clock in milliseconds.
    return { success: true, data: { transactionId: `TX${Date.now().toString().slice(-8)}`, amount: body.amount } }
  })
  pettyCash.post('api/trellan/payment/external/step1', ({ body }) => ({
    success: true,
    reference_id: `PL-${body.branchID}-${Date.now().toString().slice(-6)}`,
  }))
  paymentGateway.post('CreateTransaction', ({ body }) => ({
    ID: body.Client_Refrence,
    url: `https://pay.trellan.example/${body.Client_Refrence}`,
  }))
}

/** The shop in Ndola has yet to apply for one. */
function partnerAccountsOf(store: StoreData) {
  const { id, town, CustomerID } = store.info
  const account = { id, username: `mulonga${id}`, channel: 'STORE', request_reference: `REQ-${CustomerID}` }
  // The starting rows depend on the town. Where there are none, the details route answers an empty
  // object and setting a user name is refused with 404.
  return store.table<typeof account>('partnerAccounts', () => (town === 'Ndola' ? [] : [account]))
}

/**
 * Used both to hand out the key and to check it, so the two agree.
 */
const businessKey = (branch: number) => `business-${branch}`
/**
 * The ids are those of employees, as text. Having a row here is what makes an employee linked.
 */
const links = (store: StoreData) => store.table<{ id: string }>('pettyCashLinks', () => [{ id: '106' }, { id: '104' }])
