/*
 * Requests a support code by post and judges the reply itself, so that a refusal reaches the
 * caller as an error.
 */
import { storeDB } from '@/core/storage/currentSession'
import { post, tickets } from '@/core/requests/http'
import { isRefused } from '@/core/values/flags'

/** Sends the support person a code for the current store. */
export async function requestSupportCode(userID: number | string): Promise<void> {
  const request = { userID, storeDB: await storeDB() }
  const reply = await post<{ success?: unknown; message?: string } | null>(tickets`support/requestOTP`, request, {
    as: 'read',
    ownSuccess: true,
  })
  // An empty `message` also falls back to the fixed text.
  if (isRefused(reply?.success)) throw new Error(reply?.message || 'The service sent no code.')
}
