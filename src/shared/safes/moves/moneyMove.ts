import { withSeconds } from '@/core/values/dates'
import { amountText } from '@/core/values/numbers'
import type { MoneyMoveRequest } from '@/store/finance/safes'

/** A move of money while it is being entered. */
export interface MoveDraft {
  /** Names of the accounts. */
  from: string | null
  to: string | null
  amount: number | null
  hasFee: boolean
  fee: number | null
  reason: string
  isMaybeBooked: boolean
}

export const emptyMove = (): MoveDraft => ({
  from: null,
  to: null,
  amount: null,
  hasFee: false,
  fee: null,
  reason: '',
  isMaybeBooked: false,
})

/** `sentAt` as a field holds it: "yyyy-MM-ddTHH:mm". */
export function moveToSend({ from, to, amount, hasFee, fee, reason }: MoveDraft, sentAt: string): MoneyMoveRequest {
  return {
    from: from ?? '',
    to: to ?? '',
    date: withSeconds(sentAt),
    amount: amountText(amount),
    reason,
    transactionFee: (hasFee && fee) || 0,
  }
}

/** The words of the form, for a move within the store and for one to another branch. */
export const moveWords = {
  accounts: {
    button: 'Move Money Between Accounts',
    title: 'Transfer Funds',
    from: 'From Account',
    to: 'To Account',
    hint: 'Type to search for accounts...',
    amount: 'Transfer Amount',
    hasFee: 'Include Transfer Fee',
    fee: 'Fee Amount',
    reason: 'Reason for Transfer',
    reasonExample: 'Please provide a reason for this transfer',
    confirm: 'Submit',
  },
  branches: {
    button: 'Move Money Between Franchises',
    title: 'Move Money',
    from: 'Sending Account',
    to: 'Receiving Account',
    hint: 'Type to search ...',
    amount: 'Amount',
    hasFee: 'Transer fee',
    fee: 'Transfer Fee Amount',
    reason: 'Movement Reason',
    reasonExample: 'Movement Reason',
    confirm: 'Process',
  },
}
