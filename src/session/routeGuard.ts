import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { showWarning } from '@/core/messages'
import { Storage } from '@/core/storage'

/** Sends whoever may not open a screen to the sign-in that is missing. */
export async function routeGuard(to: RouteLocationNormalized): Promise<NavigationGuardReturn> {
  if (to.meta.requiresOtpVerification && localStorage.getItem('otpVerificationInProgress') === 'true') return { name: 'SupportOtp' }

  const access = to.meta.access ?? 'employee'
  if (access === 'open') return true
  if (!(await Storage.getMobileUser())) return turnedAway('login', 'Please Login!')
  if (access === 'account') return true
  if (!(await Storage.getCurrentStore())) return turnedAway('login', 'Please Login!')
  if (access === 'store') return true
  return (await Storage.getCurrentUser()) ? true : turnedAway('userLogin', 'User logged out Please Login!')
}

function turnedAway(name: string, reason: string) {
  showWarning(reason)
  return { name }
}
