import { getPreference, setPreference } from '../preferences'

/** A stable id of this device. */
export async function getDeviceID(): Promise<string> {
  const stored = await getPreference('deviceID')
  if (stored) return JSON.parse(stored) as string
  const id = crypto.randomUUID()
  await setPreference('deviceID', JSON.stringify(id))
  return id
}

export async function getHostname(): Promise<string> {
  return cleanName(`${navigator.platform || 'Web'}-${(await getDeviceID()).slice(0, 8)}`)
}

/** The workstation's name in audit fields. */
export async function getPCName(): Promise<string> {
  return getHostname()
}

function cleanName(name: string): string {
  return name.trim().replace(/[\s/?#%]+/g, '-')
}
