import { tellInPlace } from '@/core/failures/errorHandler'
import { pettyCash, post, type Address, type ServerReplyEnvelope } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { isSet } from '@/core/values/flags'
import { oneTimeCode } from '@/shared/access/oneTimeCode'
import { getters } from '@/store/store'

/** How the petty-cash service knows the signed-in employee. */
export async function employeeAtStore() {
  return { storeUserId: getters.getCurrentUser.id ?? '', storeDB: await storeDB() }
}

/** Has the service send a one-time code to the owner of the petty-cash account. */
export async function submitLogin(username: string, password: string): Promise<void> {
  const login = { username, password, ...(await employeeAtStore()) }
  await signInStep(pettyCash`auth/login`, login, 'Invalid credentials', 'An error occurred during login')
}

export async function verifyOtp(username: string, otp: string): Promise<void> {
  const code = { username, otp: oneTimeCode(otp) }
  await signInStep(pettyCash`auth/verify`, code, 'Invalid OTP', 'An error occurred during OTP verification')
}

/** Fails with the service's own words where it has any: a 401 here is a wrong password, not an ended session. */
async function signInStep(address: Address, body: object, refused: string, failed: string): Promise<void> {
  const reply = await post<Partial<ServerReplyEnvelope> | null>(address, body, { as: 'read', ownSuccess: true }).catch(
    (error: { response?: { data?: string | { message?: string } } }) => {
      const said = error.response?.data
      const words = typeof said === 'string' ? said : said?.message
      throw new Error(words && !words.includes('<') ? words : `${failed}. ${tellInPlace(error)}`)
    },
  )
  if (!isSet(reply?.success)) throw new Error(reply?.message || refused)
}
