import { ref } from 'vue'
import { toNumber } from './numbers.ts'

/** Symbol of the store's base currency; the currency module keeps it up to date. */
export const currencySymbol = ref('K')

type Amount = number | string | null | undefined

/** "K 1,234.5": the base currency's symbol, grouped digits, and a fraction only when there is one. */
export function formatMoney(value: Amount, decimals = 2, point = '.', separator = ',', withSymbol = true): string {
  if (value === null || value === undefined || value === '' || !Number.isFinite(Number(value))) return 'K 0'
  return layOut(roundAmount(value, decimals), decimals, withSymbol ? currencySymbol.value : '', separator, point)
}

/** As `formatMoney`, from a million on shortened: "K 2.5M". */
export function formatCompactMoney(value: Amount, decimals = 2): string {
  const number = value === null || value === '' ? NaN : Number(value)
  if (!Number.isFinite(number) || Math.abs(number) < 1_000_000) return formatMoney(value, decimals)
  return `${number < 0 ? '-' : ''}${currencySymbol.value} ${formatCompact(Math.abs(number), decimals)}`
}

/** "40K", "2.5M". Not by `Intl`, whose first formatter would hold up the dashboard of a slow device for a tenth of a second. */
export function formatCompact(value: number, decimals = 2): string {
  const sizes = ['', 'K', 'M', 'B', 'T'].map((letter, thousands) => ({
    letter,
    figure: roundAmount(Math.abs(value) / 1000 ** thousands, decimals),
  }))
  const { figure, letter } = sizes.find((size) => size.figure < 1000) ?? sizes.at(-1)!
  return `${value < 0 ? '-' : ''}${figure}${letter}`
}

/** An amount with a symbol of its own, such as that of another currency; 0 for what is no amount. */
export function formatCurrency(value: Amount, decimals = 2, symbol?: string | null): string {
  return layOut(toNumber(value), decimals, symbol ?? '', ',', '.')
}

/** A value that is not a number is shown as 0, without a currency symbol. */
export function formatQTY(value: Amount): string {
  return formatMoney(roundAmount(value, 3) || 0, 3, '.', ',', false)
}

/** Rounds the exact binary value, halves away from zero: 1.005 gives 1 and 0.125 gives 0.13. */
export function roundAmount(value: Amount, decimals = 2): number {
  if (value === null || value === undefined) return NaN
  const number = typeof value === 'string' ? Number(value.replace(',', '')) : value
  return Number.isFinite(number) ? Number(fixed(number, decimals)) : NaN
}

function layOut(value: number, decimals: number, symbol: string, separator: string, point: string): string {
  const places = Number.isFinite(decimals) ? Math.abs(decimals) : 2
  const [whole = '0', fraction = ''] = fixed(Math.abs(value), places).split('.')
  const digits = fraction.replace(/0+$/, '')
  const sign = value < 0 && (Number(whole) !== 0 || digits) ? '-' : ''
  return `${symbol} ${sign}${whole.replace(/\B(?=(\d{3})+$)/g, separator)}${digits && point + digits}`
}

/** `toFixed` works on the exact binary value and takes the larger of two equally near results, so halves go away from zero. */
function fixed(value: number, decimals: number): string {
  return value < 0 ? `-${(-value).toFixed(decimals)}` : value.toFixed(decimals)
}

/** "1 account", "0 accounts". */
export const counted = (count: number, noun: string) => `${count} ${noun}${count === 1 ? '' : 's'}`

/**
 * A sentence around what a service sent. Where it sent nothing, nothing is written, and not "null":
 *
 *     phrase`Received from ${supplier.supplierName}`
 */
export function phrase(parts: TemplateStringsArray, ...values: unknown[]): string {
  const written = values.map((value) =>
    value === 0 || (isValidString(value) && !Number.isNaN(value)) ? String(value) : '',
  )
  return String.raw({ raw: parts }, ...written)
    .replaceAll(' ()', '')
    .trim()
}

export function toPascalCase(text: string): string {
  return text.replace(/\w\S*/g, (word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase())
}

export function cutLength(value: unknown, limit = 45): string {
  const text = String(value ?? '')
  return text.length <= limit ? text : `${text.slice(0, limit)}...`
}

/** Text, trimmed and present: neither empty nor the words "null" and "undefined". */
export function isValidString(value: unknown): boolean {
  if (value === '' || value === null || value === undefined || value === 0 || value === false) return false
  return !['', 'null', 'undefined'].includes(String(value).trim())
}
