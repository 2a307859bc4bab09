/**
 * Finds a file's media type by the ending of its name, whatever its case, and falls back to the
 * generic type for a name such as "README".
 */
export const unknownType = 'application/octet-stream'
export const workbookType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/**
 * Keys must be lower case, because endings are lowered before the lookup.
 */
const types: Record<string, string> = {
  csv: 'text/csv',
  pdf: 'application/pdf',
  xlsx: workbookType,
  xls: 'application/vnd.ms-excel',
  json: 'application/json',
  txt: 'text/plain',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  html: 'text/html',
  htm: 'text/html',
  xml: 'application/xml',
}

/** `typeByEnding('Stock.CSV')` is "text/csv". */
export const typeByEnding = (name: string): string =>
  types[/\.(\w+)$/.exec(name)?.[1]?.toLowerCase() ?? ''] ?? unknownType
