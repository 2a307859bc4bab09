import { toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'

/** One field of a question. Its `kind` decides the type of its value. */
export interface QuestionField {
  name: string
  label: string
  /** A "number" is typed into an `AmountField`. */
  kind?: 'text' | 'longText' | 'number' | 'password' | 'email' | 'choice' | 'radio' | 'switch'
  initial?: FieldValue
  /** Choices by value: a list of texts, or records with a title and a value. */
  options?: readonly (string | { title: string; value: string | number })[]
  /** The field can't stay empty, so its value is never null. A text is what the dialog says when it is missing. */
  required?: boolean | string
  /** The least number; 0 unless given. */
  min?: number
  max?: number
  /** A number is a multiple of this: 1 for whole numbers, 0.001 for quantities, 0.01 unless given. */
  step?: number
  /** Stands before a number, such as the symbol of its currency. */
  prefix?: string
  maxLength?: number
  hint?: string
  placeholder?: string
  autocomplete?: string
  /** A code or number: it takes what is scanned, and is typed over. */
  isCode?: boolean
  /** Blanks around the text stay. */
  asTyped?: boolean
}

const usualKinds = ['text', 'password', 'email', 'number']
/** Most questions have no such field, so what draws it isn't loaded for them. */
export const isRare = ({ kind = 'text' }: QuestionField) => !usualKinds.includes(kind)

type FieldValue = string | number | boolean | null
/** The values of whatever fields. */
export type QuestionValues = Record<string, FieldValue>

/** The values of these fields by their names, once they have passed the fields' own rules. */
export type ValuesOf<Fields extends readonly QuestionField[]> = {
  [Field in Fields[number] as Field['name']]: ValueOf<Field>
}

/** An empty text is "", an empty number or choice is null. */
export type ValueOf<Field> = Field extends { kind: 'switch' }
  ? boolean
  : Field extends { kind: 'number' }
    ? number | Empty<Field>
    : Field extends { options: readonly (infer Option)[] }
      ? (Option extends { value: infer Value } ? Value : Option) | Empty<Field>
      : string

type Empty<Field> = Field extends { required: true | string } | { kind: 'radio'; initial: string | number }
  ? never
  : null

export function initialValues(fields: readonly QuestionField[]): QuestionValues {
  return Object.fromEntries(fields.map((field) => [field.name, initialValue(field)]))
}

/** What is stored may be "1,000.00", which no number field takes. */
function initialValue(field: QuestionField): FieldValue {
  const value = field.initial ?? emptyValue(field)
  if (field.kind !== 'number' || typeof value !== 'string') return value
  const figure = toNumber(value, NaN)
  return Number.isNaN(figure) ? null : figure
}

/** The entries as callers get them: numbers as numbers, texts without blanks around them, passwords as they are. */
export function cleanValues(fields: readonly QuestionField[], entries: QuestionValues): QuestionValues {
  return Object.fromEntries(fields.map((field) => [field.name, cleanValue(field, entries[field.name])]))
}

/**
 * What is wrong with the first field that breaks its own rules, or "". A number field that can't take what was typed
 * holds null; `refusalOf` tells that from an empty one.
 */
export function problemWithFields(
  fields: readonly QuestionField[],
  values: QuestionValues,
  refusalOf: (field: QuestionField) => string | undefined = () => '',
): string {
  for (const field of fields) {
    const value = values[field.name]
    const isEmpty = value === null || value === ''
    if (isEmpty && field.required && field.required !== true) return field.required
    const refusal = refusalOf(field) || (field.kind === 'number' && !isEmpty && outOfBounds(field, Number(value)))
    if (refusal) return `${field.label}: ${refusal}`
    if (isEmpty && field.required) return `Please enter ${field.label.toLowerCase()}.`
  }
  return ''
}

/** How many decimals a number of this field can have. */
export function decimalsOf({ step = 0.01 }: QuestionField): number {
  return step.toFixed(10).replace(/0+$/, '').split('.')[1]!.length
}

function outOfBounds({ min = 0, max = Infinity, step = 0.01 }: QuestionField, figure: number): string {
  if (figure < min) return `At least ${min}`
  if (figure > max) return `At most ${max}`
  const nearestStep = Math.round(figure / step) * step
  return Math.abs(figure - nearestStep) <= Math.abs(figure) * 1e-14 ? '' : `In steps of ${step}`
}

function cleanValue(field: QuestionField, entry: FieldValue | undefined): FieldValue {
  if (isEmpty(entry)) return emptyValue(field)
  if (field.kind === 'switch') return Boolean(entry)
  if (field.kind === 'number') return Number(entry)
  if (field.options) return entry
  return field.kind === 'password' || field.asTyped ? String(entry) : String(entry).trim()
}

function emptyValue({ kind, options }: QuestionField): FieldValue {
  if (kind === 'switch') return false
  return kind === 'number' || options ? null : ''
}
