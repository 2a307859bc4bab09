import '@/core/hosts/bridges'

/**
 * The host's protected credential store: the one place outside memory where the account password is kept. In a browser
 * it is the credential manager, which not every browser has; without one, people type their password.
 */
export interface CredentialStore {
  keep(email: string, password: string): Promise<void>
  read(email: string): Promise<string | null>
  remove(): Promise<void>
  /** A password from a link is stored under its own name until a sign-in with it has succeeded. */
  readHandOff(): Promise<string | null>
  removeHandOff(): Promise<void>
}

const handOffName = 'deep-link'

declare global {
  interface Window {
    PasswordCredential?: new (data: { id: string; password: string }) => Credential
  }
}

/** Lasts as long as the page, so that a refresh of the store list never asks again. */
let inMemory: { email: string; password: string } | null = null

export const credentials: CredentialStore = {
  async keep(email, password) {
    inMemory = { email, password }
    await quietly(async () => {
      if (window.credentialStore) await window.credentialStore.set(email, password)
      else if (window.PasswordCredential)
        await navigator.credentials.store(new window.PasswordCredential({ id: email, password }))
    })
  },

  async read(email) {
    if (inMemory?.email === email) return inMemory.password
    const found = await quietly(async () => {
      if (window.credentialStore) return window.credentialStore.get(email)
      if (!window.PasswordCredential) return null
      const request = { password: true, mediation: 'silent' } as CredentialRequestOptions
      const credential = (await navigator.credentials.get(request)) as (Credential & { password?: string }) | null
      return credential?.id === email ? (credential.password ?? null) : null
    })
    return found ?? null
  },

  async remove() {
    inMemory = null
    await quietly(async () => {
      if (window.credentialStore) await window.credentialStore.clear()
      else await navigator.credentials?.preventSilentAccess?.()
    })
  },

  async readHandOff() {
    return (await quietly(async () => window.credentialStore?.get(handOffName))) ?? null
  },
  async removeHandOff() {
    await quietly(async () => window.credentialStore?.clear(handOffName))
  },
}

/** If the host's credential store fails, the user types the password next time; the sign-in still succeeds. */
async function quietly<Result>(work: () => Promise<Result>): Promise<Result | null> {
  try {
    return await work()
  } catch (error) {
    console.warn('The credential store did not answer:', error)
    return null
  }
}
