import { getPreference, setPreference } from '@/core/storage/preferences'
import { generateUUID } from '@/core/values/ids'
import { isRecord } from '@/core/values/shapes'
import { currentHost, type Host } from './host'

/** Time limit for what bookings and sign-ins can do without: the browser's fingerprint, the workstation's name. */
const patience = 2500

/** Placeholder values that devices without a real id report. */
const placeholders = [
  'unknown',
  'none',
  'null',
  'undefined',
  'n/a',
  'na',
  '[object object]',
  '03000200-0400-0500-0006-000700080009',
]
/** Fields of a host's reply that may hold the id, the most stable first. */
const idFields = ['hardware', 'os', 'machineId', 'machine', 'uuid', 'serial', 'id']

const sources: Record<Host, () => Promise<unknown>> = {
  phone: async () => (await (await import('@capacitor/device')).Device.getId()).identifier,
  desktop: machineId,
  browser: fingerprint,
}

let asking: Promise<string> | null = null

/** A stable id of this device. Never fails. */
export function getDeviceID(): Promise<string> {
  asking ??= findDeviceID().finally(() => (asking = null))
  return asking
}

/** The workstation's name as its host gives it; a browser tells no more than its platform. */
export async function getHostname(): Promise<string> {
  const host = currentHost()
  if (host === 'phone') return ''
  if (host === 'desktop') {
    try {
      return await shellName()
    } catch (error) {
      console.error('The desktop app did not tell its name:', error)
    }
  }
  return plainName(`${navigator.platform || 'Web'}-${(await getDeviceID()).slice(0, 8)}`)
}

/** The workstation's name in audit fields. Never fails. */
export async function getPCName(): Promise<string> {
  try {
    const hostname = await getHostname()
    if (hostname && !hostname.startsWith('Device-')) return plainName(hostname)
    const name = currentHost() === 'phone' ? await phoneName() : await shellName()
    if (name && !/^web-client$|Windows NT|Mac OS/.test(name)) return plainName(name)
  } catch (error) {
    console.warn('This device did not tell its name:', error)
  }
  return plainName(await getDeviceID())
}

async function findDeviceID(): Promise<string> {
  const host = currentHost()
  // The desktop shell's machine id wins over a stored one, which may come from a copied profile.
  const kept = host === 'desktop' ? null : usableId(await orNull(keptId))
  if (kept) return kept
  const id = usableId(await orNull(sources[host])) ?? generateUUID()
  await orNull(() => setPreference('deviceID', JSON.stringify(id)))
  return id
}

async function keptId(): Promise<unknown> {
  const text = await getPreference('deviceID')
  try {
    return JSON.parse(text ?? 'null') as unknown
  } catch {
    return text
  }
}

async function machineId(): Promise<unknown> {
  return (
    usableId(await orNull(async () => window.shellBridge?.hardwareInvoke?.('system:getMachineId'))) ?? fingerprint()
  )
}

async function fingerprint(): Promise<unknown> {
  const recognised = import('@fingerprintjs/fingerprintjs').then(
    async ({ load }) => (await (await load({ monitoring: false })).get()).visitorId,
  )
  return inTime(recognised)
}

/** Extracts the device id from a host's reply of any shape; null when it has none. */
export function usableId(value: unknown): string | null {
  if (typeof value === 'string') {
    const text = value.trim()
    const isPlaceholder =
      !text || placeholders.includes(text.toLowerCase()) || /^(0+|f+)$/i.test(text.replaceAll('-', ''))
    return isPlaceholder ? null : text
  }
  if (Array.isArray(value)) return firstUsable(value)
  return isRecord(value) ? firstUsable([...idFields.map((field) => value[field]), ...Object.values(value)]) : null
}

function firstUsable(values: unknown[]): string | null {
  for (const value of values) {
    const id = usableId(value)
    if (id) return id
  }
  return null
}

async function shellName(): Promise<string> {
  const answer = await inTime(window.hardwareIPC?.getPcName?.())
  return (typeof answer === 'string' ? answer : answer?.hostname) ?? ''
}

async function phoneName(): Promise<string> {
  const { model, name } = await (await import('@capacitor/device')).Device.getInfo()
  return model || name || ''
}

/** Null when the answer is late. */
const inTime = <Answer>(answer: Answer): Promise<Awaited<Answer> | null> =>
  Promise.race([answer, new Promise<null>((resolve) => setTimeout(resolve, patience, null))])

/** For a host that may lack the operation. */
async function orNull<Result>(work: () => Promise<Result>): Promise<Result | null> {
  try {
    return await work()
  } catch {
    return null
  }
}

/** Workstation names are used in addresses and file names, so unsafe characters are replaced. */
function plainName(name: string): string {
  return name.trim().replace(/[\s/?#%]+/g, '-')
}
