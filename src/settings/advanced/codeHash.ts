/**
 * The technician's code is checked in the browser, where anybody can read the settings. So they hold only a salted,
 * slow hash of it (PBKDF2 with SHA-256), written "salt:hash". `npm run technician-code` makes one.
 */
const rounds = 600_000

export async function hashOf(code: string, salt = hex(crypto.getRandomValues(new Uint8Array(16)))): Promise<string> {
  if (!crypto.subtle) throw new Error('The code can only be checked over a secure (https) connection.')
  const encoder = new TextEncoder()
  const key = await crypto.subtle.importKey('raw', encoder.encode(code), 'PBKDF2', false, ['deriveBits'])
  const recipe = { name: 'PBKDF2', hash: 'SHA-256', salt: encoder.encode(salt), iterations: rounds }
  return `${salt}:${hex(new Uint8Array(await crypto.subtle.deriveBits(recipe, key, 256)))}`
}

/** Without a hash no code matches. */
export async function matchesHash(code: string, hash: string): Promise<boolean> {
  const [salt] = hash.split(':')
  return Boolean(code && salt) && (await hashOf(code, salt)) === hash
}

function hex(bytes: Uint8Array): string {
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
}
