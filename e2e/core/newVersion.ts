import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

/**
 * The client on a site of its own, which can get a new version: from then on its scripts lie under other names, and the
 * old ones are gone. The services stay where they are.
 */
export async function deploy(origin: string) {
  const site = {
    address: '',
    isNew: false,
    failing: '',
    /** What its worker keeps. Nothing ever comes from under "/slow/". */
    kept: [] as string[],
    asked: [] as string[],
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
  const server = createServer(async ({ url = '' }, response) => {
    site.asked.push(url)
    if (url.startsWith('/slow/')) return
    const isGone = site.isNew && url.startsWith('/assets/') && !url.startsWith('/assets/new/')
    if (isGone || site.failing === url) return void response.writeHead(404).end()
    const file = await fetch(origin + url.replace('/assets/new/', '/assets/'))
    const type = file.headers.get('content-type') ?? ''
    response.writeHead(200, { 'content-type': type, 'cache-control': 'no-cache' })
    if (url === '/service-worker.js') response.end(workerOf(site, await file.text()))
    else if (site.isNew && type.includes('html'))
      response.end((await file.text()).replace(/\/assets\/(?=[\w-]+\.)/g, '/assets/new/'))
    else response.end(Buffer.from(await file.arrayBuffer()))
  })
  await new Promise<void>((listening) => server.listen(0, listening))
  site.address = `http://localhost:${(server.address() as AddressInfo).port}`
  return site
}

/** It doesn't keep all of the client's hundreds of files, which a busy machine would take long to fetch for each version. */
function workerOf({ isNew, kept }: { isNew: boolean; kept: string[] }, script: string) {
  const build = `"version":"${isNew ? 'new' : 'old'}-${kept.length}","files":${JSON.stringify(kept)}`
  return script.replace(/"version":"\w+","files":\[.*?\]/, build)
}
