/*
 * Builds the adapter's bodies for ledgers and for three kinds of party: debtors, suppliers and
 * cashiers. The parties share one set of entries, and each request function picks the members of
 * its kind, so what was typed for another kind stays behind. The functions demand their account
 * first and throw when it is empty; then `filled` drops the empty texts.
 */
import { demand, filled, type Typed } from './common'

/**
 * Taken from the functions' results, these types list every member, even those that `filled` may
 * have left out.
 */
export type AdapterLedgerRequest = ReturnType<typeof ledgerRequest>
export type AdapterDebtorLedgerRequest = ReturnType<typeof debtorRequest>
export type AdapterSupplierLedgerRequest = ReturnType<typeof supplierRequest>
export type AdapterCashierLedgerRequest = ReturnType<typeof cashierRequest>

export const newLedger = () => ({
  type: 'cash' as 'cash' | 'bank' | 'expenses',
  ledgerId: '',
  name: '',
  accountType: 'Bank',
  accountSubType: '',
  openingBalance: 0 as Typed,
})

/**
 * The form's `type` isn't sent; the caller has to act on it.
 */
export function ledgerRequest({
  ledgerId,
  name,
  accountType,
  accountSubType,
  openingBalance,
}: ReturnType<typeof newLedger>) {
  demand(ledgerId, 'Ledger ID is required.')
  demand(name, 'Ledger name is required.')
  // An emptied balance becomes 0, because `filled` would let a null through.
  return filled({ ledgerId, name, accountType, accountSubType, openingBalance: openingBalance ?? 0 })
}

export type Party = ReturnType<typeof newParty>

/**
 * `type` tells which of the three functions below applies; none of them reads it.
 */
export const newParty = () => ({
  type: 'debtors' as 'debtors' | 'suppliers' | 'cashiers',
  name: '',
  surname: '',
  email: '',
  phone: '',
  balance: 0 as Typed,
  accountsReceivable: '',
  accountsPayable: '',
  username: '',
  ledgerAccount: '',
  tpin: '',
  externalId: '',
  cashierId: '',
})

/**
 * Only the receivable account is demanded; a payable one is sent if typed.
 */
export function debtorRequest(party: Party) {
  demand(party.accountsReceivable, 'Accounts Receivable is required for debtors.')
  return filled({
    Id: party.externalId,
    Name: party.name,
    Surname: party.surname,
    CellNumber: party.phone,
    Email: party.email,
    Balance: party.balance ?? 0,
    AccountsReceivable: party.accountsReceivable,
    AccountsPayable: party.accountsPayable,
  })
}

/**
 * The reverse of a debtor: here the payable account is the required one.
 */
export function supplierRequest(party: Party) {
  demand(party.accountsPayable, 'Accounts Payable is required for suppliers.')
  return filled({
    SupplierName: party.name,
    Cell: party.phone,
    Email: party.email,
    Balance: party.balance ?? 0,
    AccountsPayable: party.accountsPayable,
    AccountsReceivable: party.accountsReceivable,
    TPin: party.tpin,
  })
}

/**
 * Has no balance, so one typed for another kind is ignored.
 */
export function cashierRequest(party: Party) {
  demand(party.ledgerAccount, 'Ledger Account is required for cashiers.')
  return filled({
    id: party.cashierId,
    Username: party.username,
    Name: party.name,
    Surname: party.surname,
    Email: party.email,
    Cell: party.phone,
    ledgerAccount: party.ledgerAccount,
  })
}
