/*
 * Talks to the service about announcements: it works out who is asking, fetches the records
 * selected for them and reports what was done with one. The context comes from the current store
 * and employee, with the registration details as a last source for the business type. Replies are
 * normalized and sorted here, so callers get complete records in order. Missing context becomes
 * null instead of an error, whereas a failing announcement request rejects and is left to the
 * caller.
 */
import { isRecord } from '@/core/values/shapes'
import { franchise, get, merivane, post } from '@/core/requests/http'
import { Storage } from '@/core/storage/storage'
import { byPriority, firstPresent, normalizeAnnouncement, type AnnouncementRecord } from './announcementRecord'

/** The store and employee for whom the service selects announcements. */
export interface AnnouncementContext {
  app_name: string
  business_type: string | number | null
  customer_id: string | number | null
  store_id: string | number | null
  user_id: string | number | null
}

export const announcementsService = {
  resolveContext,
  fetchVisibleAnnouncements,
  dismissAnnouncement: report('dismiss'),
  acknowledgeAnnouncement: report('acknowledge'),
  trackAnnouncementClick: report('click'),
}

/** Fields that the caller leaves out are taken from the current store and employee. */
async function resolveContext(known: Partial<AnnouncementContext> = {}): Promise<AnnouncementContext> {
  // A store or employee that can't be read counts as absent, and the fields taken from it become
  // null.
  const store = await Storage.getCurrentStore().catch(() => null)
  const employee = await Storage.getCurrentUser().catch(() => null)
  // The `??` chain asks for registration details only when neither the caller nor the store names
  // a business type. A caller's empty text or 0 is kept, while empty fields of the store are
  // skipped.
  return {
    app_name: known.app_name ?? 'tessora-core',
    business_type: known.business_type ?? businessType(store) ?? businessType(await registrationDetails(store)),
    customer_id:
      known.customer_id ??
      firstPresent(
        store,
        'mainCustomerID',
        'MainCustomerID',
        'customer_id',
        'customerId',
        'CustomerID',
        'mainID',
        'MainID',
      ),
    store_id: known.store_id ?? firstPresent(store, 'id', 'store_id', 'storeId', 'ID'),
    user_id: known.user_id ?? firstPresent(employee, 'id', 'user_id', 'userId', 'ID', 'UserID', 'EmployeeID'),
  }
}

async function fetchVisibleAnnouncements(context?: AnnouncementContext): Promise<AnnouncementRecord[]> {
  const reply = await post(merivane`announcements/visible`, context ?? (await resolveContext()), { as: 'read' })
  // A reply that isn't a list counts as no announcements, and entries that aren't records are
  // dropped. Sorting comes last because `byPriority` needs the numeric priority that normalizing
  // fills in.
  return Array.isArray(reply) ? reply.filter(isRecord).map(normalizeAnnouncement).toSorted(byPriority) : []
}

/**
 * Makes one function per action, all with the same signature, so that a caller can choose among
 * them by name. Without an id nothing is sent and the result is null.
 */
function report(action: 'dismiss' | 'acknowledge' | 'click') {
  return async (id: AnnouncementRecord['id'], context: AnnouncementContext): Promise<unknown> =>
    id ? post(merivane`announcements/${id}/${action}`, context, { as: 'note' }) : null
}

/**
 * The order matters: the first field that isn't empty wins, so the general `type` counts only
 * after the specific names.
 */
function businessType(record: object | null): string | number | null {
  return firstPresent(
    record,
    'businessType',
    'businessTypeId',
    'business_type_id',
    'business_type',
    'type',
    'storeType',
    'StoreType',
  )
}

async function registrationDetails(store: object | null): Promise<object | null> {
  const database = firstPresent<string>(store, 'StoreDB', 'storeDB', 'database', 'Database', 'db', 'DB')
  // The details are looked up by database, so a store without one saves the request.
  if (!database) return null
  try {
    return await get<object>(franchise`stores/getRegistrationDetails`, { query: { database } })
  } catch (error) {
    // A failure costs only the business type; the announcements can still be requested.
    console.warn('Registration details did not load:', String(error))
    return null
  }
}
