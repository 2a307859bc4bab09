/*
 * Answers the sign-in routes in the order a client meets them: the account login lists the stores,
 * the employee login picks a person in one store, and a second step follows for employees with
 * use2FA. No session is stored here; the ids handed out are derived from the employee's id. Store
 * data leaves through storeRecord and employee sign-ins through identity, which fix the fields
 * that are sent.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { Employee } from '../shop/people.ts'
import type { StoreInfo } from '../shop/world.ts'

/** Signing in: the account, its stores, the employee's PIN and second factor, support staff. */
export function sessionServices({ backOffice, franchise, onlineSales, tickets, world }: Demo): void {
  backOffice.post('mobileUser/login', ({ body }) => {
    const { email, password } = world.account
    // Only the typed email is lowercased, so the account's own must be stored in lower case to
    // match.
    if (body.email?.toLowerCase() !== email || body.password !== password) throw refuse(401, 'Wrong email or password')
    return world.storeInfos.map(storeRecord)
  })
  backOffice.put('mobileUser/device-login/logout', () => ({ success: true }))

  franchise.post('posAuth/:db/login', ({ store, body }) => {
    // The password alone identifies the employee, so the first match that isn't archived is taken.
    const employee = store.employees.rows.find(({ password, archived }) => password === body.password && !archived)
    if (!employee) return { success: false, message: 'Incorrect password' }
    // The attempt id carries the employee's id, as in 'attempt-7', and verify-otp strips the
    // prefix to find the same person again.
    const attempt = employee.use2FA ? { requires2FA: true, loginAttemptId: `attempt-${employee.id}`, channel: employee.two_factor_method, maskedDestination: 'n******@mulonga.example', expiresInSeconds: 300 } : {}
    return { success: true, ...identity(employee), ...attempt }
  })
  // The code is always 123456.
  franchise.post('posAuth/:db/verify-otp', ({ store, body }) => {
    const employee = store.employees.find(String(body.loginAttemptId).replace('attempt-', ''))
    if (!employee || body.otp !== '123456') return { success: false, message: 'Invalid code' }
    return { success: true, ...identity(employee) }
  })
  backOffice.get('users/:db/getAll', ({ store }) => store.employees.rows)
  franchise.get('empsecurity/:db/getAll', ({ store }) => store.groups.rows)
  onlineSales.post('supervisorOverrides/:db/recordLogin', () => ({ success: true }))
  onlineSales.post('supervisorOverrides/:db/recordLogout', () => ({ success: true }))
  onlineSales.post('supervisorOverrides/:db', ({ store, body }) => store.table('overrides').add(body))

  franchise.get('stores/getByDb', ({ store }) => storeRecord(store.info))
  franchise.get('stores/getByGroup', ({ query }) => world.storeInfos.filter(({ Group }) => Group === query.group).map(storeRecord))
  franchise.get('stores/getRegistrationDetails', ({ store: { info } }) => ({
    CustomerName: info.StoreName, Cell: info.cell, Addr1: info.address, Addr2: info.town, Addr3: `TPIN: ${info.tpin}`,
  }))
  franchise.put('version/:db/updateToLatest', () => ({ success: true }))
  tickets.post('support/verifyOTP', ({ body }) => {
    if (body.otp !== '12345') throw refuse(400, 'Invalid code')
    return { success: true }
  })
}

/**
 * Takes out the four contact fields and returns the rest; getRegistrationDetails is the route that
 * sends those.
 */
function storeRecord({ town: _town, address: _address, tpin: _tpin, cell: _cell, ...record }: StoreInfo) {
  return record
}

function identity(employee: Employee) {
  return { sessionId: `session-${employee.id}`, empId: employee.id, username: employee.Username, name: employee.Name, email: employee.Email, type: employee.Type, status: 'ACTIVE' }
}
