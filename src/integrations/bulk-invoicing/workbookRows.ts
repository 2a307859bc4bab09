import { isExists } from 'date-fns'
import { isSameCode, plainCode } from '@/core/values/codes'
import { toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'
import { plainHeader, type SheetOutline } from '@/shared/workbooks/sheet'
import { transactionDate } from './invoices'

/**
 * The service takes a quantity "two" or the 31st of November for nothing, and the invoice would go to the revenue
 * authority without it. Answers a line for each such row.
 */
export function unreadableRows({ headers, rows }: SheetOutline): string[] {
  const names = headers.map(plainHeader)
  const cellOf = (row: unknown[], header: string) => row[names.indexOf(plainHeader(header))]
  /** The day may stand on one line of an invoice only. */
  const datedInvoices = new Set(
    rows
      .filter((row) => !isEmpty(cellOf(row, 'Trn Date*')))
      .map((row) => plainCode(cellOf(row, 'Invoice Number For Tally*'))),
  )
  const firsts = new Map<string, { row: number; value: unknown }>()
  return rows.flatMap((row, index) => {
    const cell = (header: string) => cellOf(row, header)
    const notFigure = (name: string, value: unknown) =>
      !isEmpty(value) && Number.isNaN(toNumber(value, NaN)) && `the ${name} "${value}" is no number`

    const [number, date, quantity] = [cell('Invoice Number For Tally*'), cell('Trn Date*'), cell('Quantity *')]
    const [price, total] = [cell('Price per unit ( Without VAT) *'), cell('Total Amount in ZMW (Inclusive) *')]
    const hasNumber = String(number ?? '').trim() !== ''
    const [currency, rate] = [cell('Transaction Currency *'), cell('Fx Rate *')]
    /** Two customers under one number: the goods of the second would go out on the invoice of the first. */
    const differs = (name: string, value: unknown) => {
      if (!hasNumber || isEmpty(value)) return false
      const key = `${name} ${plainCode(number)}`
      const first = firsts.get(key) ?? { row: index + 2, value }
      firsts.set(key, first)
      return !isSameCode(first.value, value) && `the ${name} differs from row ${first.row}'s, "${first.value}"`
    }
    const problems = [
      // Written on the first of its lines only, an invoice would go out without the others, and a sum would be one itself.
      !hasNumber && (!isEmpty(cell('PLU*')) || toNumber(total) !== 0) && 'the invoice number is missing',
      differs('customer', cell('Customer Name as per Tally*')),
      differs('currency', currency),
      !isDay(date) && `"${date}" is no date`,
      !isEmpty(cell('PLU*')) && hasNumber && !datedInvoices.has(plainCode(number)) && 'the date is missing',
      !isEmpty(cell('PLU*')) && isEmpty(quantity) && 'the quantity is missing',
      notFigure('quantity', quantity),
      !isEmpty(cell('PLU*')) && isEmpty(price) && 'the price per unit is missing',
      notFigure('price per unit', price),
      notFigure('total amount', total),
      !isEmpty(currency) && !isSameCode(currency, 'ZMW') && isEmpty(rate) && 'the exchange rate is missing',
      notFigure('exchange rate', rate),
      notFigure('VAT', cell('VAT Amount In ZMW *')),
    ].filter(Boolean)
    const name = `Row ${index + 2}${hasNumber ? ` (${number})` : ''}`
    return problems.length ? [`${name}: ${problems.join(', ')}`] : []
  })
}

/** Some workbooks write the day before the month, some after it. */
function isDay(cell: unknown): boolean {
  if (typeof cell !== 'string' || isEmpty(cell)) return true
  const [, first, second, year] = /^(\d{1,2})[/.-](\d{1,2})[/.-](\d{2,4})\b/.exec(cell.trim())?.map(Number) ?? []
  if (!first || !second || !year) return transactionDate(cell.trim()) !== null
  return isExists(year, second - 1, first) || isExists(year, first - 1, second)
}
