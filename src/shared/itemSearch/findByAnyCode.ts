import { isSameCode, ownCodeFirst } from '@/core/values/codes'
import { dispatch } from '@/store/store'

/**
 * Goods bear other barcodes beside the item's own code, and many a search knows only that one. Where it finds nothing, the
 * item's record leads from the barcode to the own code.
 *
 *     findByAnyCode(text, (code) => dispatch('miniSearchStock', code), ({ PLU }) => PLU)
 */
export async function findByAnyCode<Row>(
  text: string,
  find: (text: string) => Promise<Row[]>,
  codeOf: (row: Row) => unknown,
): Promise<Row[]> {
  const found = await find(text)
  const own = found.length === 0 && mayBeCode(text) ? (await dispatch('getItemByPLU', text))?.PLU : undefined
  return own
    ? (await find(String(own))).filter((row) => isSameCode(codeOf(row), own))
    : ownCodeFirst(text, found, codeOf)
}

export const mayBeCode = (text: string) => /^\S*\d\S*$/.test(text)

/** The items that a choice offers for a code or a name. */
export const findItems = (text: string) =>
  findByAnyCode(
    text,
    (code) => dispatch('miniSearchStock', code),
    ({ PLU }) => PLU,
  )
