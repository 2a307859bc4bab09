/** The browser hands addresses of the installed app over to it. */
export async function openApp(): Promise<void> {
  // `startAddress` gives null without a manifest link, without a `start_url` or after a failed
  // fetch, and the marked address takes over.
  window.location.href = (await startAddress()) ?? markedAddress()
}

async function startAddress(): Promise<string | null> {
  const link = document.querySelector<HTMLLinkElement>('link[rel="manifest"]')
  if (!link) return null
  try {
    // A relative start such as "/" is resolved against the page's origin; an absolute one stays as
    // it is.
    const { start_url: start } = (await (await fetch(link.href)).json()) as { start_url?: string }
    return start ? new URL(start, location.origin).href : null
  } catch (error) {
    console.warn('Error fetching manifest:', error)
    return null
  }
}

function markedAddress(): string {
  const address = new URL(location.href)
  address.searchParams.set('pwa', 'true')
  address.searchParams.set('t', String(Date.now()))
  return address.href
}
