/**
 * Keeps the sign-up fields as data, from which both the form's type and the check of an entry
 * follow.
 */
export const fields = [
  { name: 'username', label: 'Username', type: 'text', least: 4 },
  { name: 'password', label: 'Password', type: 'password', least: 6 },
  { name: 'dealerBranchID', label: 'Dealer/Branch Identifier', shortLabel: 'Dealer/Branch ID', type: 'text', least: 3 },
] as const

/**
 * The literal names survive through "as const", so a field added above becomes a required key of
 * SignUpForm.
 */
export type SignUpField = (typeof fields)[number]
export type SignUpForm = Record<SignUpField['name'], string>

/** Blanks alone are no entry, but they count towards the length. */
export function problemWith(field: SignUpField, value: string): string {
  if (!value.trim()) return `${field.label} is required`
  const called = 'shortLabel' in field ? field.shortLabel : field.label
  // The least itself passes: a username of 4 characters is accepted, one of 3 is not.
  return value.length < field.least ? `${called} must be at least ${field.least} characters` : ''
}
