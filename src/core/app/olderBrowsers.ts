/**
 * What Chrome 109 lacks, the last one for Windows 7 and 8, and Android's web view of that age: our code and the widgets
 * call these from the first line on, so `main.ts` imports this file before all others.
 */
const arrayMethods = {
  toReversed(this: unknown[]) {
    return [...this].reverse()
  },
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return [...this].sort(compare)
  },
  with(this: unknown[], index: number, value: unknown) {
    const changed = [...this]
    changed.splice(index, 1, value)
    return changed
  },
}

for (const [name, value] of Object.entries(arrayMethods))
  if (!(name in Array.prototype))
    Object.defineProperty(Array.prototype, name, { value, configurable: true, writable: true })
