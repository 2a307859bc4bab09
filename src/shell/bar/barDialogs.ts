import { formatMoney, isValidString, phrase } from '@/core/values/format'
import { chooseLocale, languages, locale, translate } from '@/core/translations/locale'
import { whileLoading } from '@/core/messages/loading'
import { openDialog } from '@/core/dialogs/dialogs'
import { ask, askFor } from '@/core/dialogs/questions'
import { goTo } from '@/core/navigation/router'
import { ToastService } from '@/core/messages/toasts'
import { commit, dispatch, getters } from '@/store/store'

/** The signed-in employee's own record. */
export async function editProfile(): Promise<void> {
  const employeeId = getters.getCurrentUser.id
  if (!employeeId) return
  if (await openDialog(() => import('./ProfileDialog.vue'), { employeeId })) ToastService.success('Profile updated')
}

/** The language of the texts that are translated; the device remembers it. */
export async function askForLanguage(): Promise<void> {
  const options = (Object.keys(languages) as (keyof typeof languages)[]).map((value) => ({
    value,
    title: languages[value],
  }))
  const chosen = await askFor({
    title: translate('common.language'),
    field: { label: '', kind: 'radio', options, initial: locale.value },
    confirm: 'Save',
    closable: true,
  })
  if (!chosen) return
  await chooseLocale(chosen)
  ToastService.success(translate('messages.updateSuccess'))
}

/** How the store's sign-up for smart invoicing stands, and the way on from there. */
export async function showSmartInvoiceSignUp(): Promise<void> {
  const ticket = getters.getDocSubmissionStatus
  const { confirmed } = await ask({
    title: 'Smart Invoice Sign up Pending',
    icon: 'warning',
    text: ticket
      ? 'Documents submitted successfully.'
      : 'You have not registered for smart invoicing. Please sign up now:',
    confirm: ticket ? 'View Ticket Status' : 'Sign up now',
    cancel: 'Close',
  })
  if (!confirmed) return
  if (!ticket) await goTo({ name: 'smart-invoicing-setup' })
  else await goTo(ticket === true ? { name: 'ViewOpenTicket' } : { name: 'TicketDetail', params: { id: ticket } })
}

/** The loyalty customer of the sale: scans a card, or shows whose it was and can take them off the sale. */
export async function showLoyaltyCustomer(): Promise<void> {
  const { barcode, name, surname, contact, balance, pointsInCash } = getters.getLoyaltyDetails
  const title = 'Add Loyalty Customer To Sale'
  if (barcode) {
    const text = phrase`Barcode : ${barcode}\nCustomer : ${name} ${surname}\nContact : ${contact}\nPoints Value : ${balance} points - (${formatMoney(pointsInCash)})`
    const { by } = await ask({ title, text, confirm: 'Close', cancel: false, deny: 'Remove customer' })
    if (by === 'deny') commit('setLoyaltyDetails', {})
    return
  }
  const { confirmed, values } = await ask({
    title,
    fields: [{ name: 'barcode', label: 'Scan Barcode', isCode: true }],
    validate: (given) => (isValidString(given.barcode) ? '' : 'Please scan a card or type its number.'),
  })
  if (!confirmed) return
  // A refusal is shown by the check itself; either way the dialog comes back.
  await whileLoading(() => dispatch('checkLoyaltyBarcode', String(values.barcode))).catch(() => undefined)
  await showLoyaltyCustomer()
}
