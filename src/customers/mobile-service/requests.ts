/*
 * Joins the form's entries with the store's registration and the mobile user's email, and posts
 * them as one sign-up request.
 */
import { drovixMobile, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { Storage } from '@/core/storage/storage'
import { databaseHeader } from '@/core/values/base64'
import { registrationDetails, taxNumberOf } from '@/store/session/root'
import type { SignUpForm } from './signUpFields'

/** Signs the store up under the name, tax number and telephone that it is registered with. */
export async function signUp({ username, password, dealerBranchID }: SignUpForm): Promise<void> {
  const database = await storeDB()
  // The registration is looked up by database, so that has to be known first. Without a store, the
  // business name and telephones go out as empty text.
  const [store, account] = await Promise.all([registrationDetails(database), Storage.getMobileUser()])
  const request = {
    username,
    password,
    localID: dealerBranchID,
    tpin: taxNumberOf(store?.Addr3),
    businessName: store?.CustomerName ?? '',
    contact: store?.Cell ?? '',
    email: account?.email ?? '',
    dealerUserPhone: store?.Cell ?? '',
  }
  await post(drovixMobile`auth/signUp`, request, { headers: databaseHeader(database) })
}
