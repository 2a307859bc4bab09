/*
 * Turns the request of an account without stores into a support ticket. The contact dialog comes
 * first, then the current user's details are added, and the outcome is told in a second dialog.
 */
import { databaseHeader } from '@/core/values/base64'
import { requestSupportContact, sendTicket } from '@/core/failures/support/supportTicket'
import { isUnconfirmed } from '@/core/failures/errorHandler'
import { messageOf } from '@/core/failures/messageOf'
import { ask } from '@/core/dialogs/questions'
import { Storage } from '@/core/storage/storage'

const title = 'Request: Onboarding to Tessora Platform'
const description = [
  'Request Details:',
  'We would like to request onboarding assistance to set up stores in the Tessora platform.',
  '',
  'Currently, there are no stores available for selection. Please contact us to get started with setting up our stores on Tessora.',
].join('\n')

/** An account without stores asks support to set them up. */
export async function askForOnboarding(): Promise<void> {
  const contact = await requestSupportContact({
    prefill: { title, description },
    context: { reason: 'onboarding_request_no_stores' },
  })
  // Without a phone number no ticket is sent, and nothing further is shown.
  if (!contact.phone) return
  // A user that can't be read must not stop the ticket: name and position then come from what was
  // entered in the dialog.
  const employee = await Storage.getCurrentUser().catch(() => null)
  const ticket = {
    type: 'billing',
    title: contact.title || title,
    platform: 'Zoduzo DevaVureze',
    description: contact.description.trim(),
    customerContact: contact.phone,
    allStores: true,
    contactName: employee?.Username || contact.contactName,
    contactPosition: employee?.Type || contact.contactPosition,
  }
  try {
    // No single store can be named here, so the header is made from 'any', in keeping with
    // `allStores`.
    const { id } = await sendTicket(ticket, databaseHeader('any'))
    const text = `Your ticket ${id ? `(ID: ${id}) ` : ''}has been created. Support will contact you shortly.`
    await ask({ title: 'Ticket created', text, icon: 'success', cancel: false })
  } catch (error) {
    // An unconfirmed failure is left to the caller, since the dialog below would say that no
    // ticket was created.
    if (isUnconfirmed(error)) throw error
    console.error('The onboarding ticket was not created:', messageOf(error))
    const text = 'Something went wrong while creating the ticket. Please try again later or contact support directly.'
    await ask({ title: 'Could not create ticket', text, icon: 'error', cancel: false })
  }
}
