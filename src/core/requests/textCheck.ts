/*
 * Goes through the top-level fields of a record, scans their texts unit by unit and sorts the
 * field names into valid and invalid. `validateUtf8Payload` hands back the report, or throws at
 * the first refused field when `strict` is set. `refuseUnsendableText` turns a failed report into
 * an exception with the caller's message. The record itself is left unchanged.
 */
import { isEmpty } from '@/core/values/shapes'

interface RefusedCharacter {
  char: string
  index: number
  code: number
  type: 'utf-16-surrogate' | 'control-character' | 'non-character'
  description: string
}

interface FieldError {
  field: string
  value: string
  message: string
  invalidChars: RefusedCharacter[]
}

export interface TextReport {
  isValid: boolean
  errors: FieldError[]
  validFields: string[]
  invalidFields: string[]
}

/** The characters that the services don't accept in the texts of a record: control characters, non-characters and all beyond U+FFFF. */
export function validateUtf8Payload(record: unknown, fields?: string[], strict = false): TextReport {
  const report: TextReport = { isValid: true, errors: [], validFields: [], invalidFields: [] }
  // Anything but an object passes with no field listed, a bare string too.
  if (typeof record !== 'object' || record === null) return report
  const values = record as Record<string, unknown>
  for (const field of fields ?? Object.keys(values)) {
    const value = values[field]
    if (isEmpty(value)) continue
    // Numbers, nested objects and blank texts aren't scanned and count as valid.
    const invalidChars = typeof value === 'string' && value.trim() ? refusedCharacters(value) : []
    if (invalidChars.length === 0) {
      report.validFields.push(field)
      continue
    }
    if (strict) throw new Error(`Validation failed for field "${field}": Invalid UTF-8 characters detected`)
    report.invalidFields.push(field)
    report.errors.push({
      field,
      value: value as string,
      message: `Field "${field}" contains invalid UTF-8 characters`,
      invalidChars,
    })
  }
  report.isValid = report.errors.length === 0
  return report
}

/** Fails with the message when a text of the record can't be sent; the console says which field it is. */
export function refuseUnsendableText(record: unknown, message: string): void {
  const { isValid, errors } = validateUtf8Payload(record)
  if (isValid) return
  console.error(
    message,
    errors.map(({ field, invalidChars }) => ({ field, invalidChars })),
  )
  throw new Error(message)
}

function refusedCharacters(text: string): RefusedCharacter[] {
  const found: RefusedCharacter[] = []
  for (let index = 0; index < text.length; index += 1) {
    const code = text.charCodeAt(index)
    const kind = refusal(code)
    if (kind) found.push({ char: text.charAt(index), index, code, ...kind })
  }
  return found
}

function refusal(code: number): Pick<RefusedCharacter, 'type' | 'description'> | null {
  // Both halves of a pair lie in this range, so each is refused by itself: U+1F35E arrives as
  // 0xd83c and 0xdf5e and gives two entries.
  if (code >= 0xd800 && code <= 0xdfff)
    return { type: 'utf-16-surrogate', description: 'Invalid UTF-16 surrogate pair' }
  // Tab, line feed and carriage return pass, so texts of several lines can be sent.
  if (code < 0x20 && ![0x09, 0x0a, 0x0d].includes(code))
    return { type: 'control-character', description: 'Unprintable control character' }
  // `charCodeAt` ends at 0xffff, so the last comparison means just 0xfffe and 0xffff, while 0xfffd
  // passes.
  if ((code >= 0xfdd0 && code <= 0xfdef) || code >= 0xfffe)
    return { type: 'non-character', description: 'Unicode non-character' }
  return null
}
