interface Kept<Value> {
  take: (value: Value) => void
  write: (value: Value) => Promise<void>
  read: () => Promise<Value | null>
}

/**
 * For state that outlives a reload. A new value is taken at once and written behind it: one that doesn't fit into the
 * browser's storage still serves this page. Without a value the written one comes back.
 */
export function takeOrRecall<Value>(value: Value | null | undefined, { take, write, read }: Kept<Value>): void {
  if (value === null || value === undefined) {
    void read().then((written) => written !== null && take(written))
    return
  }
  take(value)
  write(value).catch((reason: unknown) => console.warn('Not kept for the next page load:', reason))
}
