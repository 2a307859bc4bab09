/*
 * Lists proofs of payment, shows them as printouts, and lets the back office accept or decline
 * them. A proof starts as Pending with no action, and either decision sets both fields together,
 * after which pendingProof refuses another one. Accepting also books the money through
 * receiveKwacha, while declining only keeps the reason. The first proofs are derived from the
 * balances and payments in the customer accounts.
 */
import { addDays } from 'date-fns'
import { toDateText } from '../../../src/core/values/dates.ts'
import type { Demo } from '../../demo.ts'
import { printout } from '../../printout.ts'
import { refuse } from '../../serviceRoutes.ts'
import { now } from '../../world/figures.ts'
import type { StoreData } from '../../world/world.ts'
import { accountsOf } from '../customerAccounts.data.ts'
import { receiveKwacha } from './customerPayments.ts'
import { nameOf } from '../customerRecords.ts'

interface Proof {
  id: number
  documentNumber: string
  customer: string
  customerName: string
  type: string
  status: 'Pending' | 'Processed'
  /** In kwacha. */
  amount: number
  date: string
  /**
   * Null until somebody decides; pendingProof goes by this field, not by status.
   */
  action: 'Accepted' | 'Declined' | null
  reason?: string
}

/** Slips that customers sent in. Approving one books its payment. */
export function proofOfPaymentServices({ backOffice }: Demo): void {
  // Without processed=true the answer holds the proofs that still wait.
  backOffice.get('popValidation/:db/getByStatus', ({ store, query }) =>
    proofsOf(store).where({ status: query.processed === 'true' ? 'Processed' : 'Pending' }),
  )
  backOffice.post('popValidation/:db/approvePOP', ({ store, body }) => {
    const proof = pendingProof(store, body.id)
    const { customer, amount, documentNumber } = proof
    const description = `Proof of payment ${documentNumber}`
    // The payment is booked before the proof is marked, so a proof whose booking throws stays
    // pending. The amount is in kwacha, and receiveKwacha converts it for an account in another
    // currency.
    receiveKwacha(store, {
      customer,
      amount,
      description,
      PaidFrom: body.paymentMethod,
      Date: now(),
      User: body.user,
      pc: 'Online',
    })
    Object.assign(proof, { status: 'Processed', action: 'Accepted' })
    return { success: true }
  })
  backOffice.post('popValidation/:db/declinePOP', ({ store, body }) => {
    Object.assign(pendingProof(store, body.id), { status: 'Processed', action: 'Declined', reason: body.reason })
    return { success: true }
  })
  backOffice.get('popValidation/:db/getFileByPOP', ({ store, query }) => {
    const proof = proofOf(store, query.id)
    return printout(store.info, `${proof.type} ${proof.documentNumber}`, [
      ['Paid by', proof.customerName],
      ['Amount', proof.amount],
      ['Date', proof.date],
    ])
  })
}

/**
 * Keeps a proof from being decided twice, which would book its payment a second time.
 */
function pendingProof(store: StoreData, id: unknown): Proof {
  const proof = proofOf(store, id)
  if (proof.action) throw refuse(409, `${proof.documentNumber} was decided already`)
  return proof
}

function proofOf(store: StoreData, id: unknown): Proof {
  const proof = proofsOf(store).find(id)
  if (!proof) throw refuse(404, `There is no proof of payment ${id}`)
  return proof
}

const channels = ['Bank Transfer', 'Mobile Money', 'Cash Deposit']

/** Five wait, one was declined, and the accepted ones are payments that the accounts hold. */
export const proofsOf = (store: StoreData) =>
  store.table<Proof>('proofsOfPayment', () => {
    const accounts = accountsOf(store)
    const inKwacha = (id: string) => accounts.currencyOf(id).Base
    // Each asks for about half of what the account owes, rounded down to a hundred: a balance of
    // 1350 gives 6 * 100 = 600. The filter above 500 keeps the amount at 200 or more. Dates run
    // back a day at a time from today.
    const sentIn = accounts.firstCustomers
      .filter(({ Id }) => inKwacha(Id) && accounts.balance(Id) > 500)
      .slice(0, 6)
      .map(({ Id }, index) => ({
        customer: Id,
        amount: Math.floor(accounts.balance(Id) / 200) * 100,
        date: toDateText(addDays(new Date(), -index)),
        action: index === 5 ? ('Declined' as const) : null,
      }))
    // These copy payments already in the accounts, so nothing is booked for them here.
    const accepted = accounts.payments.rows
      .filter(({ customer }) => inKwacha(customer))
      .slice(0, 3)
      .map(({ customer, amount, Date }) => ({ customer, amount, date: Date.slice(0, 10), action: 'Accepted' as const }))
    // Numbers run across both lists, ids upwards and document numbers downwards from POP-2420.
    // Status follows from action, so the two agree from the start.
    return [...sentIn, ...accepted].map((proof, index) => ({
      id: index + 1,
      documentNumber: `POP-${2420 - index}`,
      customerName: nameOf(accounts.customers.find(proof.customer)!),
      type: channels[index % channels.length]!,
      status: proof.action ? 'Processed' : 'Pending',
      ...proof,
    }))
  })
