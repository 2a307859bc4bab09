/**
 * The till app opens the client with `?auth=`, a record that holds two passwords. The router copies addresses into the
 * history and into session storage, so the record leaves the address before the router is created.
 */
let record: string | null = null

/** Takes `auth` out of the page's query and out of the query behind its "#". */
export function hideAddressSignIn(): void {
  const address = new URL(window.location.href)
  const [route, routeQuery = ''] = address.hash.split(/\?(.*)/)
  const pageQuery = address.searchParams
  const hashQuery = new URLSearchParams(routeQuery)
  record = pageQuery.get('auth') || hashQuery.get('auth')
  if (!record) return
  pageQuery.delete('auth')
  hashQuery.delete('auth')
  address.hash = [route, hashQuery.toString()].filter(Boolean).join('?')
  window.history.replaceState(window.history.state, '', address)
}

/** The record that the page was opened with. Only the first caller gets it. */
export function takeAddressSignIn(): string | null {
  const taken = record
  record = null
  return taken
}
