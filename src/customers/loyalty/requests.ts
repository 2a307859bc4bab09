import { failedReply, failedStatus, wasRefused } from '@/core/failures/errorHandler'
import type { Current } from '@/core/kit/record/record'
import { get, loyalty, post, put, type ServerReplyEnvelope } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { isRefused } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'

/** A value that the service doesn't hold is null. */
export interface LoyaltySettingsRecord {
  /** Of each sale, awarded as points. */
  percentage: number | null
  /** In hundredths of the store's currency. */
  point_value: number | null
  /** The least sale on which points can be redeemed. The spelling is the service's. */
  mininum_value: number | null
}

export const blankSettings = (): LoyaltySettingsRecord => ({ percentage: null, point_value: null, mininum_value: null })

/** Refusals that concern the caller or the moment, and say nothing about the store. */
const unrelatedRefusals = [401, 403, 408, 429]

/** Null when the service says that the store has none, with whatever status. Any other failure is thrown, or a save would register the store anew. */
export async function readLoyaltySettings(): Promise<LoyaltySettingsRecord | null> {
  const address = loyalty`${await storeDB()}/settings`
  const reply = await get<ServerReplyEnvelope | null>(address, { expect: 'record', orEmpty: true }).catch((error) => {
    const isAnswer = isRefused(failedReply(error).success) || wasRefused(error)
    if (isAnswer && !unrelatedRefusals.includes(failedStatus(error)!)) return null
    throw error
  })
  const data = reply?.data ?? {}
  if (!isRecord(data)) throw new Error('The loyalty service sent settings that could not be read.')
  if (!Object.keys(blankSettings()).some((field) => field in data)) return null
  const minimum = toNumber(data.mininum_value, NaN)
  return {
    percentage: toNumber(data.percentage) || null,
    point_value: toNumber(data.point_value) || null,
    mininum_value: Number.isNaN(minimum) ? null : minimum,
  }
}

export async function registerStore(settings: LoyaltySettingsRecord): Promise<void> {
  await post(loyalty`${await storeDB()}/register/store`, settings)
}

export async function updateLoyaltySettings(settings: Current<LoyaltySettingsRecord>): Promise<void> {
  await put(loyalty`${await storeDB()}/settings`, settings)
}
