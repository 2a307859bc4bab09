/*
 * Raises a support ticket from a failure. It asks the page's form for contact details through
 * window events, takes a picture of the screen, sends the ticket, and attaches the picture under
 * the id that came back. Failures while the ticket is made are told here and returned as an
 * outcome, whereas `sendTicket` passes its failures on to the caller.
 */
import { databaseHeader, stripMimeType } from '@/core/values/base64'
import { serviceAddress } from '@/core/requests/addresses'
import { post, tickets } from '@/core/requests/http'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { Storage } from '@/core/storage/storage'
import { cut, isReadable, type NormalizedError } from '../classify'
import { buildTicketDescription, noContact, type SupportContact } from './supportRequest'

export interface ContactRequest {
  prefill?: Partial<Pick<SupportContact, 'title' | 'description'>>
  context?: Record<string, unknown>
}

/**
 * Without a ticket, one field tells why: `reason` for a missing service address, `canceled` for a
 * form without a phone number, `error` for a failure on the way.
 */
export type TicketOutcome =
  | { created: true; ticketId?: number | string }
  | { created: false; canceled?: boolean; reason?: string; error?: unknown }

/** Asks the page's support form for contact details. A form closed without submitting answers empty fields. */
export function requestSupportContact({ prefill, context }: ContactRequest = {}): Promise<SupportContact> {
  // Stays pending until a submit event arrives, so the form has to send one on closing too.
  return new Promise((resolve) => {
    // `noContact` fills the fields that the event leaves out, so callers always get texts.
    const take = (event: Event) => resolve({ ...noContact, ...(event as CustomEvent<SupportContact>).detail })
    // Listens before the form is opened, because the form could answer during the dispatch. `once`
    // keeps an old request from taking the answer to a later one.
    window.addEventListener('support-contact-submitted', take, { once: true })
    try {
      window.dispatchEvent(
        new CustomEvent('open-support-contact-modal', { detail: { context: context ?? null, prefill: prefill ?? {} } }),
      )
    } catch (error) {
      window.removeEventListener('support-contact-submitted', take)
      console.error('Failed to open support contact modal', error)
      resolve(noContact)
    }
  })
}

/** Raises a support ticket for a failure, with a picture of the screen. */
export async function createSupportTicketFromNormalized(
  record: NormalizedError,
  title = 'An Error Occurred',
): Promise<TicketOutcome> {
  if (!serviceAddress('ticketApi')) {
    showWarning('Support ticket service is not configured.')
    return { created: false, reason: 'ticket_api_missing' }
  }
  // Also the ticket's title if the user empties that field in the form.
  const prefilled = cut(`${title}: ${record.userMessage || 'Service error'}`, 120)
  const { status, endpoint, requestId, cfRay, source } = record
  const contact = await requestSupportContact({
    prefill: { title: prefilled, description: '' },
    context: { status, endpoint, requestId, cfRay, source },
  })
  // A form closed without submitting is recognised by its empty phone number, which a ticket can't
  // do without.
  if (!contact.phone) return { created: false, canceled: true }

  try {
    // Taken after the form has answered. It gives null instead of failing, so a ticket can go out
    // without a picture.
    const screenshot = await captureScreenDataUrl()
    // An unknown user doesn't stop the ticket: the name then comes from the form, or is "Unknown".
    // A failure to read the store database does stop it.
    const employee = await Storage.getCurrentUser().catch(() => null)
    const headers = databaseHeader(await Storage.getCurrentStoreDB())
    const contactName = employee?.Username || contact.contactName || 'Unknown'
    const ticket = {
      type: 'error',
      title: contact.title || prefilled,
      platform: 'Zoduzo DevaVureze',
      description: buildTicketDescription(record, contact.description),
      customerContact: contact.phone,
      allStores: false,
      contactName,
      contactPosition: employee?.type || employee?.Type || contact.contactPosition || '',
    }
    const { id } = await sendTicket(ticket, headers)
    // The picture can be attached only to a known id. A failed upload is logged and the ticket
    // still counts as created.
    if (id && screenshot) await attachScreenshot(id, screenshot, contactName, headers)
    showSuccess(id ? `Ticket created successfully (ID: ${id}).` : 'Ticket created successfully.')
    return { created: true, ticketId: id }
  } catch (error) {
    console.error('Failed to create support ticket from normalized error', error)
    // When the answer was lost, the ticket may exist. The failure's own message is shown then,
    // because "Please try again later" would invite a second ticket.
    const mayBeCreated = isReadable(error) && error.normalizedError.isUnconfirmed
    showWarning(mayBeCreated ? error.message : 'Could not create support ticket. Please try again later.')
    return { created: false, error }
  }
}

/** A ticket as the service takes it from everywhere in the client. */
export interface NewTicket {
  /** `id` and `ticketID` both name the ticket that is changed. A new one has neither. */
  id?: string
  ticketID?: number
  type: string
  title: string
  platform: string
  description: string
  customerContact: string
  allStores: boolean
  contactName: string
  contactPosition: string
}

/** `headers` name the store: `databaseHeader(database)`. */
export async function sendTicket(
  ticket: NewTicket,
  headers: Record<string, string>,
): Promise<{ id?: number | string }> {
  const books = ticket.ticketID ? undefined : 'New support ticket'
  const address = tickets`ticket/createSimplifiedTicket`
  // An empty reply becomes `{}`, so that callers can take `id` from it without a check.
  return (await post<{ id?: number | string } | null>(address, ticket, { headers, books })) ?? {}
}

async function attachScreenshot(
  ticketID: number | string,
  screenshot: string,
  contactName: string,
  headers: Record<string, string>,
) {
  const attachment = {
    name: 'Error Screenshot',
    attachment: stripMimeType(screenshot),
    type: 'image/png',
    ticketID,
    attached_by: `${contactName} (Staff)`,
  }
  try {
    await post(tickets`ticket/${ticketID}/attachment/uploadFile`, attachment, { headers })
  } catch (error) {
    console.error('Failed to upload error screenshot attachment', error)
  }
}

/** A picture of the client as a data address, with every password field blank; null when it can't be drawn. */
export async function captureScreenDataUrl(): Promise<string | null> {
  try {
    // Loaded only when a picture is needed.
    const { domToPng } = await import('modern-screenshot')
    return await domToPng(document.getElementById('app') ?? document.body, {
      scale: window.devicePixelRatio || 1,
      // Works on the copy that is drawn, so what the user typed stays in the page.
      onCloneEachNode: (node) => {
        if (node instanceof HTMLInputElement && isSecretField(node)) {
          node.value = ''
          // Setting `value` doesn't change the attribute, and an attribute left as it was could
          // still be drawn.
          node.setAttribute('value', '')
        }
      },
    })
  } catch (error) {
    console.error('Failed to capture screen for support ticket', error)
    return null
  }
}

/** "Show Password" turns a password field into a text field: its autocomplete still tells. */
function isSecretField(field: HTMLInputElement): boolean {
  // The type is checked first, then the autocomplete; `data-secret` marks fields that neither of
  // them gives away.
  return (
    field.type === 'password' || /password|one-time-code/.test(field.autocomplete) || field.hasAttribute('data-secret')
  )
}
