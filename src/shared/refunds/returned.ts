import { addDays } from 'date-fns'
import { noteListed } from '@/core/requests/repeats'
import { stillOpen } from '@/core/requests/stillOpen'
import { extractDatePart, toDateText } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { creditName } from '@/store/sales/invoices'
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
  await noteListed(creditName(invoice), known.length)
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

/** An invoice's credit notes come as a list, as the JSON of a list or of a text, or with commas between them. */
export function creditNoteNumbers(sent: unknown): string[] {
  const pieces = Array.isArray(sent) ? sent : String(sent || '').split(',')
  return pieces
    .map((piece) => String(piece ?? '').replace(/^[\s["]+|[\s\]"]+$/g, ''))
    .filter((number) => number && number !== 'null')
}

/** How much of each line went back. A product can stand on several lines, of which not every credit note names one. */
export function returnedOf(sold: readonly Sold[], { items }: Returned): number[] {
  const returned = sold.map(() => 0)
  for (const item of items.toSorted((one, other) => Number(isNamed(other)) - Number(isNamed(one)))) {
    const places = [...sold.keys()].filter((place) => codeOf(sold[place]!) === codeOf(item))
    const named = places.filter((place) => isNamed(item) && String(sold[place]!.saleline) === String(item.saleline))
    let waiting = -toNumber(item.Qty)
    for (const place of new Set([...named, ...places])) {
      const taken = Math.max(0, Math.min(toNumber(sold[place]!.Qty) - returned[place]!, waiting))
      returned[place] = roundAmount(returned[place]! + taken, 3)
      waiting -= taken
    }
  }
  return returned
}

const isNamed = ({ saleline }: Sold) => Boolean(saleline)
const codeOf = ({ Plu, PLU, plu, Description }: Sold) => String(Plu || PLU || plu || Description || '').trim()

/** Says why less is offered than was sold. */
export const returnedNote = ({ creditNotes }: Returned) =>
  `This invoice was credited before, by ${creditNotes.join(', ')}. What went back isn't offered again.`
