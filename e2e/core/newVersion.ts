import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

/**
 * The client on a site of its own, which can get a new version: from then on its scripts lie under other names, and the
 * old ones are gone. The services stay where they are.
 */
export async function deploy(origin: string) {
  const site = { address: '', isNew: false, failing: '', close: () => void server.close() }
  const server = createServer(async ({ url = '' }, response) => {
    const isGone = site.isNew && url.startsWith('/assets/') && !url.startsWith('/assets/new/')
    if (isGone || site.failing === url) return void response.writeHead(404).end()
    const file = await fetch(origin + url.replace('/assets/new/', '/assets/'))
    const type = file.headers.get('content-type') ?? ''
    const namesScripts = type.includes('html') || url === '/service-worker.js'
    const content = Buffer.from(await file.arrayBuffer())
    response.writeHead(200, { 'content-type': type, 'cache-control': 'no-cache' })
    response.end(site.isNew && namesScripts ? `${content}`.replace(/\/assets\/(?=[\w-]+\.)/g, '/assets/new/') : content)
  })
  await new Promise<void>((listening) => server.listen(0, listening))
  site.address = `http://localhost:${(server.address() as AddressInfo).port}`
  return site
}
