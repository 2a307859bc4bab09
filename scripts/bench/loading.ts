import { kilobytes, type Figure, type Stage } from './stage.ts'

/** On a device that has never been here, which also computes its id. */
export async function signIn(stage: Stage): Promise<Figure[]> {
  const { goto, files } = await stage.open('signed out')
  await goto('/')
  return [{ figure: 'Sign-in page, all it loads (gzip)', value: kilobytes(files), limit: 200, unit: 'KB' }]
}

export async function dashboard(stage: Stage): Promise<Figure[]> {
  const { goto, files, calls } = await stage.open()
  await goto('/stock')
  const repeated = calls.filter((call, index) => calls.indexOf(call) < index)
  repeated.forEach((call) => console.log(`  asked again: ${call}`))
  return [
    { figure: 'Dashboard, cold, with a kept session (gzip)', value: kilobytes(files), limit: 300, unit: 'KB' },
    { figure: 'Dashboard, its files', value: files.length, limit: 25, unit: 'files' },
    { figure: 'Dashboard, service calls made twice', value: repeated.length, limit: 0, unit: 'calls' },
  ]
}

/** 1.6 Mbit/s, 150 ms, a processor four times slower. */
export async function slowLink(stage: Stage): Promise<Figure[]> {
  const { page } = await stage.open()
  const browser = await page.context().newCDPSession(page)
  const speed = 1_600_000 / 8
  await browser.send('Network.enable')
  await browser.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: speed,
    uploadThroughput: speed,
  })
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.goto('/stock', { waitUntil: 'commit' })
  const painted = await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime)
  const value = (await painted.jsonValue())!
  return [{ figure: 'Dashboard on a slow link, first thing painted', value, limit: 1000, unit: 'ms' }]
}
