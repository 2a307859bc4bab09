/**
 * JSON in Base64. Characters beyond ASCII go as \u escapes, so that names in any script pass and every reader understands
 * them; so do the two that could put a "+" into the Base64 text, which an address would turn into a blank.
 */
export function encodeRecord(record: unknown): string {
  const json = JSON.stringify(record).replace(
    /[>~\u007f-\uffff]/g,
    (char) => `\\u${char.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )
  return btoa(json)
}

/** Null for what isn't Base64 of a JSON text. */
export function decodeRecord<Value = unknown>(text: string): Value | null {
  try {
    return JSON.parse(atob(text.trim())) as Value
  } catch {
    return null
  }
}

/** The `DB` header of the ticket and analytics services. */
export function databaseHeader(database: string | null | undefined): Record<string, string> {
  return database ? { DB: btoa(database) } : {}
}

const dataPrefix = /^data:[A-Za-z0-9]+\/[A-Za-z0-9.+-]+;base64,/

/** The Base64 text behind "data:image/png;base64,". */
export function stripMimeType(text: string): string {
  return text.replace(dataPrefix, '')
}

/** A file's content as a data address. */
export function getBase64(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

export function fileFromBase64(text: string, type: string): Blob {
  const bytes = Uint8Array.from(atob(stripMimeType(text)), (char) => char.charCodeAt(0))
  return new Blob([bytes], { type })
}
