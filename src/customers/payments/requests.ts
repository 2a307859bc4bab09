import { currentHost } from '@/core/hosts/host'
import { messageLink, safeLink } from '@/core/navigation/links/links'
import { settings } from '@/core/requests/settings'
import { oneTimeCode } from '@/shared/access/oneTimeCode'
import { dispatch, getters } from '@/store/store'

/** Takes the money that a customer has released by phone. Answers the partner's number of the transaction, if it gives one. */
export async function takeCashOut(cashOut: { cell: string; amount: number; otp: string; reason: string }) {
  const { user, branchID } = partnerIdentity()
  const { reason, cell, amount } = cashOut
  const otp = oneTimeCode(cashOut.otp)
  const reply = await dispatch('processPayment', { user, reason, cell, amount, branchID, otp })
  return reply?.data?.transactionId
}

/** The address of the gateway's page on which the amount can be paid. */
export async function createPaymentLink(payment: { amount: number; Service_Description: string; reason: string }) {
  const site = publicSite()
  const { API_KEY, user, branchID } = partnerIdentity()
  const reply = await dispatch('step1', {
    API_KEY,
    ...payment,
    user,
    branchID,
    Cancel_Url: `${site}/payment-cancelled`,
    Sucess_Url: `${site}/payment-completed`,
  })
  const link = safeLink(reply?.url)
  if (link) return link
  const { message = '' } = (reply?._requestMeta?.response ?? reply ?? {}) as { message?: string }
  throw new Error(`The payments partner sent no link. ${message}`.trim(), { cause: reply })
}

/** Where a payer can reach this client. The phone wrapper and the desktop shell show it from the device itself. */
function publicSite(): string {
  if (currentHost() === 'browser') return location.origin
  const site = messageLink(settings.publicWebAddress)
  if (site) return site.replace(/\/+$/, '')
  throw new Error(
    'The public address that payers return to is not set up. Create the link in a browser, or ask whoever runs this site to add it.',
  )
}

function partnerIdentity() {
  const [link, branch] = [getters.getPettyInfoDetailss, getters.getStoreDetailss]
  if (!link || !branch) throw new Error('User or store details not available')
  return { user: link.username ?? '', branchID: branch.id ?? '', API_KEY: branch.trellan_api_key ?? '' }
}
