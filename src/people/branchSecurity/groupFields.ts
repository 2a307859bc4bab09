import { isRecord } from '@/core/values/shapes'

/** One value of a security group. `field`, `title` and `value` go back to the service. */
export interface GroupField {
  /** Tells the rows apart, also those that the service left without a name. */
  key: string
  field: string
  title: string
  value: unknown
  /** The field says which group this is, not what the group may do. */
  isHidden: boolean
}

const identifying = ['', 'GroupName', 'groupName', 'id', 'storeName', 'storeDB', 'type', 'title', 'value']

/** The service sends a group as a list of permissions, or as one record with a field for each. */
export function readGroupFields(reply: unknown): GroupField[] {
  if (Array.isArray(reply)) return reply.map(listedField)
  if (!isRecord(reply)) return []
  return Object.entries(reply)
    .map(([field, value]) => {
      const isHidden = identifying.includes(field)
      return { key: field, field, title: isHidden ? field : readable(field), value, isHidden }
    })
    .sort((one, other) => one.title.localeCompare(other.title))
}

/** Only a flag can be switched, and only one that the service would know by its name. */
export function isSwitchable({ field, value }: GroupField): boolean {
  return field !== '' && ([true, false, 0, 1, '0', '1'] as unknown[]).includes(value)
}

function listedField(
  row: { field?: string; key?: string; title?: string; value?: unknown },
  index: number,
): GroupField {
  const field = row.field || row.key || row.title || ''
  return { key: field || `row_${index}`, field, title: row.title || field, value: row.value, isHidden: false }
}

/** allowBackDatingEntries reads "Allow Back Dating Entries". */
function readable(field: string): string {
  const words = field.replaceAll('_', ' ').replace(/([a-z])([A-Z])/g, '$1 $2')
  return words.charAt(0).toUpperCase() + words.slice(1)
}
