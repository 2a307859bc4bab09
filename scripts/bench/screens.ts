import { extname } from 'node:path'
import type { Page } from '@playwright/test'
import type { Router } from 'vue-router'
import { everyScreen } from '../../e2e/addresses.ts'
import { kilobytes, type Figure, type Stage, type Visit } from './stage.ts'

type Screen = (typeof everyScreen)[number]

const screensOfWalk = 45
/** For PDF, workbooks and barcodes: a screen that opens has no use for them yet. */
const libraries = /node_modules\/(jspdf|\w+-excel-file|jsbarcode)/

/** Walks through all screens twice. The first round loads their code and fills caches; what the second one keeps is a leak. */
export async function screens(stage: Stage): Promise<Figure[]> {
  const walks = await Promise.all(shares().map((share) => walk(stage, share)))
  const weighed = walks.flatMap(({ weights }) => weights).sort((a, b) => b.weight - a.weight)
  const eager = weighed.filter(({ hasLibrary }) => hasLibrary)
  weighed.slice(0, 5).forEach(({ path, weight }) => console.log(`  ${weight.toFixed(1)} KB ${path}`))
  eager.forEach(({ path }) => console.log(`  opens with a library: ${path}`))
  const gained = walks.reduce((sum, { gained }) => sum + gained, 0)
  return [
    {
      figure: `Further screen, the heaviest of ${weighed.length} (gzip)`,
      value: weighed[0]!.weight,
      limit: 70,
      unit: 'KB',
    },
    {
      figure: 'Screens that open with a PDF, workbook or barcode library',
      value: eager.length,
      limit: 0,
      unit: 'screens',
    },
    { figure: 'Memory gained over all screens, second round', value: gained, limit: 3, unit: 'MB' },
  ]
}

/** Several pages walk at once, each in one store. What they gain is added up. */
function shares(): Screen[][] {
  const all: Screen[][] = []
  for (const screen of everyScreen) {
    const open = all.find((share) => share[0]!.store === screen.store && share.length < screensOfWalk)
    if (open) open.push(screen)
    else all.push([screen])
  }
  return all
}

async function walk(stage: Stage, share: Screen[]) {
  const { store } = share[0]!
  const paths = share.filter(({ enter }) => !enter).map(({ path }) => path)
  const visit = await stage.open({ store })
  await visit.page.emulateMedia({ reducedMotion: 'reduce' })
  await visit.goto('/stock')
  const ofDashboard = new Set(visit.files)
  const router = await routerOf(visit.page)
  const framed = await router.evaluate(
    ({ resolve }, all) => all.filter((path) => resolve(path).matched.length > 1 && !resolve(path).meta.isSignIn),
    paths,
  )

  /** As if it were the first screen after the dashboard: what earlier screens brought along counts again. */
  function weigh(path: string, loaded: string[]) {
    const files = [...withImports(loaded, stage.chunks)].filter((file) => extname(file) && !ofDashboard.has(file))
    const modules = files.flatMap((file) => stage.chunks.get(file)?.moduleIds ?? [])
    return { path, weight: kilobytes(files), hasLibrary: modules.some((id) => libraries.test(id)) }
  }

  const weights = []
  for (const path of framed) weights.push(weigh(path, await changeScreen(visit, path)))
  const before = await megabytesKept(visit)
  for (const path of framed) await changeScreen(visit, path)
  const gained = Math.max(0, (await megabytesKept(visit)) - before)

  // The sign-in screens end the session that a walk needs, and some others can't be reached by their address.
  for (const { path, enter, isSignedOut, ...session } of share.filter(({ path }) => !framed.includes(path))) {
    const { page, goto, settled, files } = await stage.open(isSignedOut ? 'signed out' : session)
    await (enter ? enter(page).then(() => settled()) : goto(path))
    weights.push(weigh(path, files))
    await page.close()
  }
  return { weights, gained }
}

function withImports(files: string[], chunks: Stage['chunks'], found = new Set<string>()): Set<string> {
  for (const file of files) {
    if (found.has(file)) continue
    found.add(file)
    const chunk = chunks.get(file)
    if (chunk) withImports([...chunk.imports, ...(chunk.viteMetadata?.importedCss ?? [])], chunks, found)
  }
  return found
}

/** Within the running page, as the menu does. Answers the files that this loaded. */
async function changeScreen({ page, settled, files }: Visit, path: string): Promise<string[]> {
  const known = files.length
  await (await routerOf(page)).evaluate(async ({ push }, to) => void (await push(to)), path)
  await settled(50)
  const arrived = new URL(page.url()).pathname
  if (arrived !== path.split('?')[0]) throw new Error(`${path} led to ${arrived}`)
  return files.slice(known)
}

function routerOf(page: Page) {
  return page.evaluateHandle<Router>('document.getElementById("app").__vue_app__.config.globalProperties.$router')
}

/** Without the code that the engine compiles meanwhile, the more the longer it runs: that is no leak. */
async function megabytesKept(visit: Visit): Promise<number> {
  await changeScreen(visit, '/stock')
  await visit.settled()
  const { snapshot, nodes } = await heapOf(visit.page)
  const { node_fields: fields, node_types: types } = snapshot.meta
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  const code = types[type]!.indexOf('code')
  let bytes = 0
  for (let node = 0; node < nodes.length; node += fields.length)
    if (nodes[node + type] !== code) bytes += nodes[node + size]!
  return bytes / 1024 / 1024
}

interface Heap {
  snapshot: { meta: { node_fields: string[]; node_types: string[][] } }
  /** The fields of each object, one after the other. */
  nodes: number[]
}

/** Everything that is in use, as the browser's own tools show it. */
async function heapOf(page: Page): Promise<Heap> {
  const browser = await page.context().newCDPSession(page)
  const parts: string[] = []
  browser.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => void parts.push(chunk))
  await browser.send('HeapProfiler.takeHeapSnapshot')
  await browser.detach()
  return JSON.parse(parts.join('')) as Heap
}
