import { addDays } from 'date-fns'
import { stillOpen } from '@/core/requests/stillOpen'
import { extractDatePart, toDateText } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { dispatch } from '@/store/store'

/** What an invoice's line and that of a credit note are known by. Tills write the code in several ways. */
type Sold = Record<string, unknown>

/** What credit notes have taken back of an invoice. */
export interface Returned {
  creditNotes: string[]
  items: Sold[]
}

/** Goods can be refunded once. Only the search knows which credit notes belong to an invoice. */
export async function readReturned(invoice: string | number, soldOn: string | undefined): Promise<Returned> {
  const creditNotes = await readCreditNotes(invoice, soldOn)
  const notes = await Promise.all(creditNotes.map((number) => dispatch('getInvoiceLines', number)))
  return { creditNotes, items: notes.flatMap(({ items }) => (items ?? []) as unknown as Sold[]) }
}

/** Fails when somebody else has credited some of the invoice since these credit notes were read. */
export async function stillCreditable(
  invoice: string | number,
  soldOn: string | undefined,
  known: readonly string[],
): Promise<void> {
  await stillOpen(readCreditNotes(invoice, soldOn), (notes) => {
    const others = notes.filter((number) => !known.includes(number))
    return others.length > 0 && `Invoice ${invoice} has been credited already, by ${others.join(', ')}.`
  })
}

/** The numbers of its credit notes. */
export async function readCreditNotes(invoice: string | number, soldOn: string | undefined): Promise<string[]> {
  const found = await dispatch('getAllInvoices', {
    from: extractDatePart(soldOn || '2000-01-01'),
    to: toDateText(addDays(new Date(), 1)),
    InvNum: String(invoice),
    isSmartInvoice: null,
    limit: 100,
  })
  return creditNoteNumbers(found.find(({ InvNum }) => String(InvNum) === String(invoice))?.creditNoteNumbers)
}

/** They come as a list, as the JSON of a list or of a text, or with commas between them. */
export function creditNoteNumbers(sent: unknown): string[] {
  const pieces = Array.isArray(sent) ? sent : String(sent || '').split(',')
  return pieces
    .map((piece) => String(piece ?? '').replace(/^[\s["]+|[\s\]"]+$/g, ''))
    .filter((number) => number && number !== 'null')
}

/** How much of each line went back. Credit notes name the product only, which can stand on several lines. */
export function returnedOf(sold: readonly Sold[], { items }: Returned): number[] {
  const left = new Map<string, number>()
  for (const item of items) left.set(codeOf(item), (left.get(codeOf(item)) ?? 0) - toNumber(item.Qty))
  return sold.map((item) => {
    const waiting = left.get(codeOf(item)) ?? 0
    const returned = roundAmount(Math.max(0, Math.min(toNumber(item.Qty), waiting)), 3)
    left.set(codeOf(item), waiting - returned)
    return returned
  })
}

const codeOf = ({ Plu, PLU, plu, Description }: Sold) => String(Plu || PLU || plu || Description || '').trim()

/** Says why less is offered than was sold. */
export const returnedNote = ({ creditNotes }: Returned) =>
  `Some of this invoice was credited before, by ${creditNotes.join(', ')}. What is left of it can still be credited.`
