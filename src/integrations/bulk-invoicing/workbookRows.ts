import { isExists } from 'date-fns'
import { isSameCode, plainCode } from '@/core/values/codes'
import { toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'
import { plainHeader, type SheetOutline } from '@/shared/workbooks/sheet'
import { transactionDate } from './invoices'

/** Whoever clears a cell with the space bar leaves a blank in it. */
function cellReader(headers: SheetOutline['headers']) {
  const names = headers.map(plainHeader)
  return (row: unknown[], header: string) => {
    const value = row[names.indexOf(plainHeader(header))]
    return typeof value === 'string' ? value.trim() : value
  }
}

/**
 * The service takes a quantity "two" or the 31st of November for nothing, and the invoice would go to the revenue
 * authority without it. Answers a line for each such row.
 */
export function unreadableRows({ headers, rows }: SheetOutline): string[] {
  const cellOf = cellReader(headers)
  /** What an invoice has only once may stand on any of its lines. */
  const numbersWith = (header: string) =>
    new Set(
      rows
        .filter((row) => !isEmpty(cellOf(row, header)))
        .map((row) => plainCode(cellOf(row, 'Invoice Number For Tally*'))),
    )
  const dated = numbersWith('Trn Date*')
  const addressed = numbersWith('Customer Name as per Tally*')
  const firsts = new Map<string, { row: number; value: unknown }>()
  return rows.flatMap((row, index) => {
    const cell = (header: string) => cellOf(row, header)
    const notFigure = (name: string, value: unknown) =>
      !isEmpty(value) && Number.isNaN(toNumber(value, NaN)) && `the ${name} "${value}" is no number`

    const [number, date, quantity] = [cell('Invoice Number For Tally*'), cell('Trn Date*'), cell('Quantity *')]
    const [price, total] = [cell('Price per unit ( Without VAT) *'), cell('Total Amount in ZMW (Inclusive) *')]
    const hasNumber = !isEmpty(number)
    const hasItem = !isEmpty(cell('PLU*'))
    const isLine = hasItem || !isEmpty(quantity)
    /** A sum below all lines goes up as well, and would be an invoice itself. */
    const hasAmount = isLine || toNumber(total) !== 0
    const [currency, rate] = [cell('Transaction Currency *'), cell('Fx Rate *')]
    const isForeign = !isEmpty(currency) && !isSameCode(currency, 'ZMW')
    /** Two customers under one number: the goods of the second would go out on the invoice of the first. */
    const differs = (name: string, value: unknown) => {
      if (!hasNumber || isEmpty(value)) return false
      const key = `${name} ${plainCode(number)}`
      const first = firsts.get(key) ?? { row: index + 2, value }
      firsts.set(key, first)
      return !isSameCode(first.value, value) && `the ${name} differs from row ${first.row}'s, "${first.value}"`
    }
    const problems = [
      // Written on the first of its lines only, an invoice would go out without the others.
      !hasNumber && hasAmount && 'the invoice number is missing',
      differs('customer', cell('Customer Name as per Tally*')),
      differs('currency', currency),
      !isDay(date) && `"${date}" is no date`,
      isLine && hasNumber && !dated.has(plainCode(number)) && 'the date is missing',
      hasAmount && hasNumber && !addressed.has(plainCode(number)) && 'the customer is missing',
      isLine && !hasItem && 'the PLU is missing',
      isLine && isEmpty(quantity) && 'the quantity is missing',
      notFigure('quantity', quantity),
      isLine && isEmpty(price) && 'the price per unit is missing',
      notFigure('price per unit', price),
      notFigure('total amount', total),
      isForeign && isEmpty(rate) && 'the exchange rate is missing',
      notFigure('exchange rate', rate),
      // An invoice goes out with one rate, and "26.40" is 26.4.
      isForeign && !isEmpty(rate) && differs('exchange rate', toNumber(rate, NaN)),
      notFigure('VAT', cell('VAT Amount In ZMW *')),
    ].filter(Boolean)
    const name = `Row ${index + 2}${hasNumber ? ` (${number})` : ''}`
    return problems.length ? [`${name}: ${problems.join(', ')}`] : []
  })
}

/**
 * A digit too many in the total would go to the revenue authority: it gets the total as it stands. Answers a line for each
 * row whose total isn't its amount and its VAT. Whole kwacha, as some workbooks have them, may differ by one.
 */
export function oddTotals({ headers, rows }: SheetOutline): string[] {
  const cellOf = cellReader(headers)
  return rows.flatMap((row, index) => {
    const figures = [
      'Transaction Amount ZMW ( Exclusive) *',
      'VAT Amount In ZMW *',
      'Total Amount in ZMW (Inclusive) *',
    ]
    const cells = figures.map((header) => cellOf(row, header))
    const [amount, vat, total] = cells.map((cell) => toNumber(cell)) as [number, number, number]
    if (cells.some(isEmpty) || Math.abs(amount + vat - total) <= 1) return []
    const number = String(cellOf(row, 'Invoice Number For Tally*'))
    return [`Row ${index + 2} (${number}): the total ${total} isn't the amount ${amount} and the VAT ${vat}`]
  })
}

/** Some workbooks write the day before the month, some after it; a spreadsheet itself counts the days since 1900. */
function isDay(cell: unknown): boolean {
  if (isEmpty(cell) || cell instanceof Date || (typeof cell === 'number' && cell < 100_000)) return true
  const text = String(cell)
  const [, first, second, year] = /^(\d{1,2})[/.-](\d{1,2})[/.-](\d{2,4})\b/.exec(text)?.map(Number) ?? []
  if (!first || !second || !year) return transactionDate(text) !== null
  return isExists(year, second - 1, first) || isExists(year, first - 1, second)
}
