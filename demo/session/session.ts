/*
 * Covers two separate sign-ins: a head-office account, which opens the list of stores, and an
 * employee's PIN at one store. No session is stored for employees: session and attempt ids contain
 * the employee's id, and later requests cut it out again to find the person. Devices, logins and
 * overrides are kept in tables, while a pending PIN reset is held in memory per store. Requests
 * for a reset or a support code must come before the step that checks the code only where the code
 * remembers them, which is the PIN reset.
 */
import type { LoginRecord } from '../../src/store/franchise/activity.ts'
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { headOfficeUserWith } from './headOfficeUsers.ts'
import type { Employee } from './people.data.ts'
import { isWithin, now } from '../world/figures.ts'
import { supportStaff } from '../settings/tickets.data.ts'
import type { StoreData, StoreInfo } from '../world/world.ts'

/** Signing in: the account, its stores, the employee's PIN and second factor, support staff. */
export function sessionServices({ backOffice, franchise, franchiseLegacy, onlineSales, tickets, world }: Demo): void {
  backOffice.post('mobileUser/login', ({ body }) => {
    const user = headOfficeUserWith(world, body.email)
    // An unknown address, an archived account and a wrong password get the same answer.
    if (!user || user.archived || body.password !== user.password) throw refuse(401, 'Wrong email or password')
    // The device is remembered only if the client names it; the logged-in route later returns this
    // row.
    if (body.deviceId) devicesOf(world).add({ deviceId: body.deviceId, email: user.email, id: user.id })
    return world.storeInfos.map(storeRecord)
  })
  // A device without a sign-in gets an empty object, not an error.
  backOffice.get('mobileUser/device-login/logged-in', ({ query }) => devicesOf(world).find(query.deviceId) ?? {})
  backOffice.put('mobileUser/device-login/logout', ({ query }) => ({
    success: Boolean(devicesOf(world).remove(query.deviceId)),
  }))
  // The client's own version comes back as the latest, so it is never told to update.
  backOffice.post('check-device-version', ({ body }) => ({
    ...body,
    current_version: body.version,
    latest_version: body.version,
    needs_update: false,
  }))
  franchiseLegacy.post('email-reset-password', ({ body }) => {
    if (!headOfficeUserWith(world, body.email)) throw refuse(403, 'Unknown email')
    return { success: true }
  })

  franchise.post('posAuth/:db/login', ({ store, body }) => {
    // The PIN alone picks the employee, so it has to be unique within the store. Archived people
    // are passed over.
    const employee = store.employees.rows.find(({ password, archived }) => password === body.password && !archived)
    // A wrong PIN is a normal answer with success: false, unlike the head-office login, which
    // refuses with 401.
    if (!employee) return { success: false, message: 'Incorrect password' }
    // The masked destination keeps the last three characters of a cell number, so one ending in
    // 1500 shows as ******500. Of an e-mail address it keeps the first letter and everything from
    // the @ on.
    const attempt = employee.use2FA
      ? {
          requires2FA: true,
          loginAttemptId: `attempt-${employee.id}`,
          channel: employee.two_factor_method,
          maskedDestination:
            employee.two_factor_method === 'WHATSAPP'
              ? employee.Cell.replace(/.*(?=.{3}$)/, '******')
              : employee.Email.replace(/(?<=^.).*(?=@)/, '******'),
          expiresInSeconds: 300,
        }
      : {}
    return { success: true, ...identity(employee), ...attempt }
  })
  // The code is always 123456.
  franchise.post('posAuth/:db/verify-otp', ({ store, body }) => {
    // "attempt-106" leads back to employee 106. String() lets a missing attempt id end as an
    // invalid code instead of an exception.
    const employee = store.employees.find(String(body.loginAttemptId).replace('attempt-', ''))
    if (!employee || body.otp !== '123456') return { success: false, message: 'Invalid code' }
    return { success: true, ...identity(employee) }
  })
  // The demo's sessions are named after their employees: "session-102".
  franchise.get('posAuth/:db/session/:id', ({ store, params }) => {
    const employee = store.employees.find(params.id!.replace('session-', ''))
    if (!employee) return { success: false }
    return {
      success: true,
      userId: employee.id,
      username: employee.Username,
      name: employee.Name,
      email: employee.Email,
      type: employee.Type,
      isAdmin: employee.Type === 'admin',
    }
  })
  /** Who asked for a new PIN last, by store. */
  const forgetful = new Map<StoreData, Employee>()
  backOffice.post('auth/:db', ({ store, body }) => {
    const employee = store.employees.rows.find(({ Email }) => Email === body.email)
    if (!employee) throw refuse(403, 'Unknown email')
    // One request is held per store: a second person asking there replaces the first.
    forgetful.set(store, employee)
    return { success: true }
  })
  backOffice.post('auth/:db/processResetPassword', ({ store, body }) => {
    // Without an earlier request at the same store there is nobody to change, and the answer is
    // the same as for a wrong code.
    const employee = forgetful.get(store)
    if (!employee || body.otp !== '123456') throw refuse(400, 'Invalid code')
    store.employees.change(employee.id, { password: body.newPassword })
    return { success: true }
  })
  onlineSales.post('supervisorOverrides/:db/recordLogin', ({ store, body }) => {
    // An empty EndTime marks the login as open, which is how recordLogout finds it.
    loginsOf(store).add({
      PC: body.pc,
      User: body.username,
      Date: now(),
      EndTime: null,
      EndMethod: null,
      Location: body.platform,
    })
    return { success: true }
  })
  onlineSales.post('supervisorOverrides/:db/recordLogout', ({ store, body }) => {
    // Closes the first open login of this user on this PC. If there is none, nothing changes and
    // the answer is still a success.
    const login = loginsOf(store).rows.find(
      ({ PC, User, EndTime }) => PC === body.pc && User === body.username && !EndTime,
    )
    if (login) Object.assign(login, { EndTime: now(), EndMethod: 'Logout' })
    return { success: true }
  })
  // The date range and the user narrow the list before the limit cuts it. A missing or zero limit
  // becomes undefined, and slice then returns all rows.
  backOffice.get('users/:db/logins', ({ store, query }) =>
    loginsOf(store)
      .rows.filter(({ Date: date, User }) => isWithin(query, date) && (!query.user || User === query.user))
      .slice(0, Number(query.limit) || undefined),
  )
  onlineSales.post('supervisorOverrides/:db', ({ store, body }) => store.table('overrides').add(body))

  franchise.get('stores/getByDb', ({ store }) => storeRecord(store.info))
  franchise.get('stores/getByGroup', ({ query }) =>
    world.storeInfos.filter(({ Group }) => Group === query.group).map(storeRecord),
  )
  // Reads the store's info directly, because storeRecord leaves out the address, town, cell and
  // TPIN needed here. The trading name stands in when there is no registered name.
  franchise.get('stores/getRegistrationDetails', ({ store: { info } }) => ({
    CustomerName: info.registeredName ?? info.StoreName,
    Cell: info.cell,
    Addr1: info.address,
    Addr2: info.town,
    Addr3: `TPIN: ${info.tpin}`,
  }))
  franchise.put('version/:db/updateToLatest', () => ({ success: true }))
  backOffice.post('api/v2/qorvstore/token', ({ body }) => ({ token: `token-of-${body.username}`, expiresIn: 300 }))
  tickets.get('support/getActiveSupportStaff', () => supportStaff)
  tickets.post('support/requestOTP', ({ body }) => {
    // Both ids are turned into text, so 7 and "7" mean the same staff member.
    if (!supportStaff.some(({ id }) => String(id) === String(body.userID))) throw refuse(404, 'Unknown staff member')
    return { success: true }
  })
  // The code is always 12345.
  tickets.post('support/verifyOTP', ({ body }) => {
    if (body.otp !== '12345') throw refuse(400, 'Invalid code')
    return { success: true }
  })
}

/** Which account is signed in on which device. */
const devicesOf = (world: Demo['world']) =>
  world.storeOf(undefined).table<{ deviceId: string; email: string; id: number }>('devices', () => [], 'deviceId')

/**
 * The generated rows count down from 200: the last sales day gets 200 and 199, the day before it
 * 198 and 197, so higher ids are later days.
 */
interface Login extends LoginRecord {
  id: number
}

/** Two people open the office every morning. */
const loginsOf = (store: StoreData) =>
  store.table<Login>('logins', () =>
    store.sales
      .slice(-30)
      .reverse()
      .flatMap(({ day }, index) =>
        ['Chanda', 'Bwalya'].map((User, person) => ({
          id: 200 - index * 2 - person,
          PC: person ? 'TILL-1' : 'OFFICE-1',
          User,
          Date: `${day} 0${7 + person}:1${index % 6}:00`,
          EndTime: `${day} 17:4${index % 10}:00`,
          EndMethod: index % 7 ? 'Logout' : 'Timeout',
          Location: person ? 'Till' : 'Back Office',
        })),
      ),
  )

/**
 * Takes out the contact and tax details and passes on all other fields, so a field added to
 * StoreInfo reaches the client unless it is named here.
 */
function storeRecord({ town: _town, address: _address, tpin: _tpin, cell: _cell, ...record }: StoreInfo) {
  return record
}

/**
 * The shared part of the PIN and code answers. The session route relies on the "session-" prefix
 * to get back to the employee.
 */
function identity(employee: Employee) {
  return {
    sessionId: `session-${employee.id}`,
    empId: employee.id,
    username: employee.Username,
    name: employee.Name,
    email: employee.Email,
    type: employee.Type,
    status: 'ACTIVE',
  }
}
