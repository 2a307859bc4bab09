/** Records of one kind in one store: enough for services that list, find, create, change and remove. */
export class Table<Row extends object> {
  rows: Row[]
  readonly #key: keyof Row & string
  /** The highest number that was taken back: a receipt's isn't given to another one. */
  #lastRemoved = 0

  constructor(rows: Row[], key: keyof Row & string = 'id' as keyof Row & string) {
    this.rows = rows
    this.#key = key
  }

  /** Ids come as texts from an address and as numbers from a body. */
  find(key: unknown): Row | undefined {
    return this.rows.find((row) => String(row[this.#key]) === String(key))
  }

  where(fields: Partial<Row>): Row[] {
    const wanted = Object.entries(fields)
    return this.rows.filter((row) => wanted.every(([name, value]) => String(row[name as keyof Row]) === String(value)))
  }

  /** Rows that hold every word of the text in one of the fields. */
  search(text: string, fields: (keyof Row)[]): Row[] {
    const words = text.toLowerCase().split(/\s+/).filter(Boolean)
    return this.rows.filter((row) => {
      const searched = fields
        .map((field) => String(row[field] ?? ''))
        .join(' ')
        .toLowerCase()
      return words.every((word) => searched.includes(word))
    })
  }

  /** Takes the next free number where the record brings no key. */
  add(row: Partial<Row>): Row {
    const added = { ...row, [this.#key]: row[this.#key] ?? this.nextId() } as Row
    this.rows.unshift(added)
    return added
  }

  change(key: unknown, fields: Partial<Row>): Row | undefined {
    const row = this.find(key)
    return row && Object.assign(row, fields)
  }

  remove(key: unknown): Row | undefined {
    const row = this.find(key)
    if (row) this.rows.splice(this.rows.indexOf(row), 1)
    this.#lastRemoved = Math.max(this.#lastRemoved, Number(row?.[this.#key]) || 0)
    return row
  }

  nextId(): number {
    return this.rows.reduce((highest, row) => Math.max(highest, Number(row[this.#key]) || 0), this.#lastRemoved) + 1
  }
}
