/**
 * Keeps the client working through gaps in the network. It answers with the client's own files, and with what the
 * services said a moment ago when they can't be reached. The build says which version this is, which files belong to it,
 * by which part of their path the services are known, and which of their replies may be kept.
 */
const { version, files, services, keptReads } = self.build

const prefix = 'tessora-backoffice-'
const clientFiles = prefix + version
const page = '/'
const settings = '/settings.js'
/** How long a start waits for a slow network before it takes what is kept. Milliseconds. */
const patience = 4000
/** Without HTTP/2 a browser asks a server for six files at a time. This leaves half of them to what the user opens next. */
const atOnce = 3
/** Both are emptied when the account logs out: pictures of documents are among the images. */
const images = { name: 'images', limit: 10 }
const replies = { name: 'service-replies', limit: 50, seconds: 300 }
const keptPaths = keptReads.map((path) => new RegExp(`${path.replaceAll('*', '[^/]+')}$`))

self.addEventListener('install', (event) => {
  // An open page keeps using its own version's files, so those are kept for one more version. A reload gets the new
  // one.
  self.skipWaiting()
  event.waitUntil(fetchClient())
})
self.addEventListener('activate', (event) => event.waitUntil(takeOver()))
self.addEventListener('fetch', (event) => {
  const answer = answerTo(event)
  if (answer) event.respondWith(answer)
})

/** Returns nothing for requests that the worker doesn't handle; the browser sends those as usual. */
function answerTo(event) {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  const isOwn = origin === self.location.origin && !services.some((path) => pathname.includes(path))
  if (request.method !== 'GET') return null
  if (isOwn && pathname === settings) return newest(settings)
  // Firefox asks for a download as it does for a page, so the files come first.
  if (isOwn && (files.includes(pathname) || pathname.startsWith('/assets/'))) return ownFile(request)
  if (isOwn && request.mode === 'navigate') return newest(page)
  if (request.destination === 'image' && /\.(png|jpg|jpeg|svg)$/.test(request.url)) return image(event)
  if (keptPaths.some((path) => path.test(pathname))) return reply(event)
  return null
}

/**
 * A version is kept as a whole or not at all. Files under "assets" have a content hash in their name: what an earlier
 * version has kept under it is taken over. The others may have changed.
 */
async function fetchClient() {
  const cache = await caches.open(clientFiles)
  const isFixed = (file) => file.startsWith('/assets/')
  const missing = [page, settings]
  try {
    for (const file of files) {
      const kept = isFixed(file) && (await caches.match(file, { ignoreVary: true }))
      if (kept) await cache.put(file, kept)
      else missing.push(file)
    }
    while (missing.length > 0)
      await cache.addAll(
        missing.splice(0, atOnce).map((file) => new Request(file, { cache: isFixed(file) ? 'default' : 'no-cache' })),
      )
  } catch (failure) {
    await caches.delete(clientFiles)
    throw failure
  }
}

async function takeOver() {
  const versions = (await caches.keys()).filter((name) => name.startsWith(prefix))
  await Promise.all(versions.slice(0, -2).map((name) => caches.delete(name)))
  await self.clients.claim()
}

async function ownFile(request) {
  const current = await caches.open(clientFiles)
  return (
    (await current.match(request, { ignoreVary: true })) ??
    (await caches.match(request, { ignoreVary: true })) ??
    fetch(request)
  )
}

/**
 * A deployment changes its settings without a new version, and a new version begins with its page: the kept ones are for a
 * start without a network. The page is kept only together with all that it needs.
 */
async function newest(file) {
  const cache = await caches.open(clientFiles)
  const tooLate = new Promise((resolve) => setTimeout(resolve, patience))
  const response = await Promise.race([fetch(file, { cache: 'no-cache' }), tooLate]).catch(() => null)
  if (!response?.ok) return (await cache.match(file)) ?? response ?? fetch(file)
  // A device that has no room left still starts.
  if (file === settings) await cache.put(file, response.clone()).catch(() => undefined)
  return response
}

/** Of a picture from another site nobody can say whether it is one or a failure: the kept one only helps without a network. */
async function image(event) {
  const cache = await caches.open(images.name)
  const kept = await cache.match(event.request)
  if (kept?.ok) return kept
  try {
    const response = await fetch(event.request)
    if (response.ok || response.type === 'opaque')
      event.waitUntil(keep(cache, images.limit, event.request, response.clone()))
    return response
  } catch (failure) {
    return kept ?? Promise.reject(failure)
  }
}

/** The cache is opened before the request: an answer that comes after a logout then goes into the one that was deleted. */
async function reply(event) {
  const cache = await caches.open(replies.name)
  const key = await keyOf(event.request)
  try {
    const response = await fetch(event.request)
    if (response.status === 200) event.waitUntil(keep(cache, replies.limit, key, dated(response.clone())))
    return response
  } catch (failure) {
    const kept = await cache.match(key)
    const age = kept ? (Date.now() - Number(kept.headers.get('x-kept-at'))) / 1000 : Infinity
    if (age > replies.seconds) throw failure
    return kept
  }
}

async function keep(cache, limit, key, response) {
  await cache.put(key, response)
  const keys = await cache.keys()
  await Promise.all(keys.slice(0, Math.max(0, keys.length - limit)).map((old) => cache.delete(old)))
}

function dated(response) {
  const headers = new Headers(response.headers)
  headers.set('x-kept-at', String(Date.now()))
  return new Response(response.body, { status: response.status, headers })
}

/** One address answers differently to each company's key and each store's database. The digest writes neither to the device. */
async function keyOf({ url, headers }) {
  const text = [url, headers.get('DB'), headers.get('X-Api-Key')].join('\n')
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)))
  return `/kept/${Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')}`
}
