import { getBase64 } from '@/core/values/base64'
import { currentStore } from '@/core/storage/currentSession'
import { Storage } from '@/core/storage/storage'

const prefixes = /data:image\/(?:png|jpeg|jpg);base64,/g

/** The bare Base64 text, as the image service takes and sends it. */
export const imageData = (text: string) => text.replace(prefixes, '')

/** What an image element can show of the service's answer: bare Base64 text, a data address, or where the picture lies. */
export async function displayable(answer: string | null): Promise<string> {
  const text = imageData(answer ?? '')
  if (!text) return ''
  if (!text.startsWith('https')) return `data:image/png;base64,${text}`
  const reply = await fetch(text, { headers: { Accept: 'image/*' } })
  if (!reply.ok) throw new Error(`The picture's address answered ${reply.status}`)
  const picture = await reply.blob()
  return picture.size > 0
    ? `data:image/png;base64,${imageData((await getBase64(picture)).replace(/^data:[^,]*,/, ''))}`
    : ''
}

/** Databases of the stores in the current one's group; of all stores where the records name no group. */
export async function groupDatabases(): Promise<string[]> {
  const [stores, current] = await Promise.all([Storage.getAllStores(), currentStore()])
  const inGroup = (stores ?? []).filter(({ Group }) => !current.Group || !Group || Group === current.Group)
  return inGroup.map(databaseOf).filter((database) => database !== undefined)
}

/** Kept store lists of different ages name the database in four ways. */
function databaseOf(store: object): string | undefined {
  const { StoreDB, storeDB, db, DB } = store as Partial<Record<string, string>>
  return StoreDB || storeDB || db || DB || undefined
}
