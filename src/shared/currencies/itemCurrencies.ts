import { itemsByCode } from '@/shared/itemFields/itemsByCode'
import { dispatch } from '@/store/store'

/**
 * Which currency each of the items sells in, by their codes, for documents that name only its price. One that
 * can't be read is left out, and nothing is asked while the store has only one currency.
 */
export async function itemCurrencies(codes: readonly string[]): Promise<Map<string, number | undefined>> {
  if ((await dispatch('requireCurrencies')).length < 2) return new Map()
  return new Map([...(await itemsByCode(codes))].map(([code, { currency }]) => [code, currency]))
}
