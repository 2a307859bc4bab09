/*
 * Lists proofs of payment, records the decision on one, and opens its document. Approving and
 * declining take the same path: the proof is looked up again among the unprocessed ones, and only
 * then is the decision posted with the acting user.
 */
import { openDocument } from '@/core/navigation/documents'
import { backOffice, getList, post, withQuery } from '@/core/requests/http'
import { stillListed } from '@/core/requests/stillOpen'
import { actingUser, storeDB } from '@/core/storage/currentSession'

/** A document that a customer sent in to show that they have paid. */
export interface ProofOfPaymentRecord {
  id: number | string
  documentNumber: string
  customerName: string
  /** The channel that the money came through. */
  type: string
  status: string
  /**
   * It may come as text, so it needs converting before it is added or compared.
   */
  amount: number | string
  date: string
  /** "Accepted" once it was approved; anything else on a processed proof means declined. */
  action?: string | null
}

export async function readProofs(processed: boolean): Promise<ProofOfPaymentRecord[]> {
  return getList(backOffice`popValidation/${await storeDB()}/getByStatus`, { query: { processed }, orEmpty: true })
}

export async function approveProof(proof: ProofOfPaymentRecord, paymentMethod: string): Promise<void> {
  const { id } = await stillPending(proof)
  const body = { id, paymentMethod, user: await actingUser() }
  // The label is the same as in declineProof, so either decision on a proof goes by one name.
  await post(backOffice`popValidation/${await storeDB()}/approvePOP`, body, { books: `Proof of payment ${id}` })
}

export async function declineProof(proof: ProofOfPaymentRecord, reason: string): Promise<void> {
  const { id } = await stillPending(proof)
  const body = { id, reason, user: await actingUser() }
  await post(backOffice`popValidation/${await storeDB()}/declinePOP`, body, { books: `Proof of payment ${id}` })
}

/**
 * Searches a fresh list by id, since the proof on screen may have been processed meanwhile. Both
 * decisions await this, so a failure here keeps them from posting.
 */
async function stillPending({ id, documentNumber }: ProofOfPaymentRecord): Promise<ProofOfPaymentRecord> {
  return stillListed(readProofs(false), (proof) => proof.id === id, `Payment ${documentNumber}`)
}

export async function openProof({ id }: ProofOfPaymentRecord): Promise<void> {
  openDocument(withQuery(backOffice`popValidation/${await storeDB()}/getFileByPOP`, { id }))
}
