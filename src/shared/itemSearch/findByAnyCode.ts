import { beginningFirst } from '@/core/kit/form/choiceOrder'
import { isSameCode, ownCodeFirst } from '@/core/values/codes'
import type { StockRow } from '@/store/catalogue/stockItem'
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
    async (typed) => typedFirst(await dispatch('miniSearchStock', typed), typed),
    ({ PLU }) => PLU,
  )

/** For "meal 5kg" a service finds the bag of 25kg too. Enter takes what stands first: an item with words that begin so. */
export function typedFirst(items: StockRow[], text: string): StockRow[] {
  const nameOf = ({ Description }: StockRow) => String(Description).toLocaleLowerCase()
  const words = text.toLocaleLowerCase().split(/\s+/)
  const isOther = (item: StockRow) => !words.every((word) => ` ${nameOf(item)}`.includes(` ${word}`))
  const ordered = items.toSorted((one, other) => Number(isOther(one)) - Number(isOther(other)))
  return beginningFirst(ordered, text, nameOf)
}
