/**
 * Most accounts hold their number as "+260977123456", but people say 0977 123456. Where nobody is found by the number as
 * it was typed, its digits are looked for without the leading 0.
 */
export async function findByContact<Row>(typed: string, search: (contact: string) => Promise<Row[]>): Promise<Row[]> {
  const found = await search(typed)
  const digits = /^[\d\s()+-]+$/.test(typed) ? typed.replace(/\D/g, '').replace(/^0/, '') : ''
  return found.length || !digits || digits === typed ? found : search(digits)
}
