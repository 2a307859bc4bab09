/**
 * Answers why a payment method may not bear a name, as a message, or an empty text when nothing
 * stands against it. Both exported checks join the same two tests with `||`, so the first message
 * wins.
 */
type Named = { name: string }

/** Every till has these ways to pay. */
const reservedNames = ['cash', 'card', 'trellan']

export const problemWithNewName = (name: string, methods: Named[]) => ifReserved(name) || ifTaken(name, methods)

export const problemWithRename = (name: string, others: Named[]) => ifTaken(name, others) || ifReserved(name)

function ifReserved(name: string): string {
  return reservedNames.includes(name.trim().toLowerCase()) ? 'Method Already Exists. Please enter another name.' : ''
}

function ifTaken(name: string, methods: Named[]): string {
  // A method without a name matches nothing.
  const isTaken = methods.some((method) => method.name?.toLowerCase() === name.toLowerCase())
  return isTaken ? 'Duplicate Payment Method: Payment method already exists. Please enter another name.' : ''
}
