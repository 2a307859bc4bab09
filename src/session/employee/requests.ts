import { serviceAddress } from '@/core/requests/addresses'
import { post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { parsePosAuthResponse, posAuthVerifyOtpUrl } from '@/store/session/posAuth'

/** Fails, in the service's words where it has any, unless the code belongs to this attempt. */
export async function verifyEmployeeCode(loginAttemptId: string, otp: string): Promise<void> {
  const address = posAuthVerifyOtpUrl(serviceAddress('franchiseTomcatApi'), await storeDB())
  const attempt = { loginAttemptId, otp }
  const reply = await post<{ message?: string } | null>(address, attempt, { as: 'read', ownSuccess: true })
  if (!parsePosAuthResponse(reply).isValid)
    throw new Error(reply?.message || 'The code was not accepted. Please check it and try again.')
}
