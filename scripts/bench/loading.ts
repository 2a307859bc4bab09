/*
 * Measures what opening the client costs, first in bytes, files and service calls, then in time on
 * a slow connection. The first two measurements visit a page and read the lists that the stage
 * filled meanwhile. The slow one throttles a fresh page before it navigates and lets the page
 * itself report when it was ready. Each returns figures with their limits and leaves the judging
 * to its caller.
 */
import type { SignedIn } from '../../e2e/session.ts'
import { kilobytes, type Figure, type Stage } from './stage.ts'

/** On a device that has never been here, which also computes its id. */
export async function signIn(stage: Stage): Promise<Figure[]> {
  const { goto, files } = await stage.open('signed out')
  await goto('/')
  return [{ figure: 'Sign-in page, all it loads (gzip)', value: kilobytes(files), limit: 230, unit: 'KB' }]
}

export async function dashboard(stage: Stage): Promise<Figure[]> {
  const { goto, files, calls } = await stage.open()
  await goto('/stock')
  // Keeps each call that has an equal one before it, so the first is free: a, b, a, a counts as 2.
  // Calls are equal only if method, address and body all match.
  const repeated = calls.filter((call, index) => calls.indexOf(call) < index)
  repeated.forEach((call) => console.log(`  asked again: ${call}`))
  return [
    { figure: 'Dashboard, cold, with a kept session (gzip)', value: kilobytes(files), limit: 330, unit: 'KB' },
    { figure: 'Dashboard, its files', value: files.length, limit: 25, unit: 'files' },
    { figure: 'Dashboard, service calls made twice', value: repeated.length, limit: 0, unit: 'calls' },
  ]
}

/**
 * Both conditions are source text, because they run inside the page as part of a longer
 * expression.
 */
const hasForm = "document.querySelector('input[type=password]')"
/** Each figure stands right behind its name. */
const hasFigures = `['Below Min', 'Stock Value', 'Received', 'Tickets', 'Specials'].every((name) =>
  new RegExp(name + '\\\\s*(K\\\\s*)?\\\\d').test(document.querySelector('main')?.textContent ?? ''))`

export async function slowLink(stage: Stage): Promise<Figure[]> {
  const signIn = await openSlowly(stage, 'signed out', '/', hasForm)
  const dashboard = await openSlowly(stage, {}, '/stock', hasFigures)
  return [
    { figure: 'Slow link: sign-in form usable', value: signIn.ready, limit: 2400, unit: 'ms' },
    { figure: 'Slow link: dashboard, first thing painted', value: dashboard.painted, limit: 1000, unit: 'ms' },
    { figure: 'Slow link: dashboard shows its figures', value: dashboard.ready, limit: 3600, unit: 'ms' },
  ]
}

/** 1.6 Mbit/s, 150 ms, a processor four times slower, nothing loaded before. Milliseconds since the address was entered. */
async function openSlowly(stage: Stage, session: SignedIn | 'signed out', path: string, isReady: string) {
  const { page } = await stage.open(session)
  const browser = await page.context().newCDPSession(page)
  // The browser wants bytes per second: 1,600,000 bits are 200,000 bytes.
  const speed = 1_600_000 / 8
  await browser.send('Network.enable')
  await browser.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: speed,
    uploadThroughput: speed,
  })
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // Returns once the response has begun, so that the wait below already watches while the page
  // loads.
  await page.goto(path, { waitUntil: 'commit' })
  // A false or null condition keeps the wait going. Once it holds, the expression yields the
  // page's own clock, which started with the navigation, so the delay of passing the answer back
  // isn't counted.
  const ready = await (await page.waitForFunction<number>(`${isReady} && performance.now()`)).jsonValue()
  const painted = await page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]!.startTime)
  await page.context().close()
  return { ready, painted }
}
