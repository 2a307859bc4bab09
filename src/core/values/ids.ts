/** Random identifier for local use; not for secrets. */
export function generateUUID(): string {
  // `crypto.randomUUID` is missing on pages that aren't served securely.
  const digits = crypto.getRandomValues(new Uint8Array(31)).values()
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const digit = digits.next().value! & 15
    return (place === 'x' ? digit : (digit & 3) | 8).toString(16)
  })
}
