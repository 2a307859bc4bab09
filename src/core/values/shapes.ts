export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

/** No value at all: 0 and false are values. */
export function isEmpty(value: unknown): value is null | undefined | '' {
  return value === null || value === undefined || value === ''
}

/** What a JSON text holds, or null where it is none. A value that is no text has been read already. */
export function readJson(value: unknown): unknown {
  try {
    return typeof value === 'string' ? JSON.parse(value) : value
  } catch {
    return null
  }
}

/** A deep copy through JSON; what can't be written as JSON comes back itself. */
export function snapshot<Value>(value: Value): Value {
  try {
    return value === undefined || value === null ? value : (JSON.parse(JSON.stringify(value)) as Value)
  } catch {
    return value
  }
}
