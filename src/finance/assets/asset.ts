import { withSeconds } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { AssetRecord } from '@/store/finance/assets'
import type { SupplierListRow } from '@/store/purchasing/suppliers'
import { currentTime } from '@/store/session/root'
import { amountsToSend, emptyVatPair, type VatPair } from '../spending/vatPair'

/** The purchase of a fixed asset while it is being captured. */
export interface AssetDraft {
  /** Name of the account that pays. */
  account: string | null
  /** Name of the asset account. */
  category: string | null
  supplier: SupplierListRow | null
  amounts: VatPair
  invoiceNumber: string
  serialNumber: string
  /** "yyyy-MM-ddTHH:mm" */
  date: string
  /** Follows the amount until one is typed. */
  costPrice?: number | null
  reason: string
}

/** Only the brief form begins with the current time: on the other one the user says when the asset was bought. */
export const emptyAsset = (isBrief: boolean): AssetDraft => ({
  account: null,
  category: null,
  supplier: null,
  amounts: emptyVatPair(),
  invoiceNumber: '',
  serialNumber: '',
  date: isBrief ? currentTime() : '',
  reason: '',
})

/** In whole amounts. VAT that is claimed back is no cost. */
export const costPriceOf = ({ costPrice, amounts }: AssetDraft) =>
  costPrice === undefined ? roundAmount(toNumber(amountsToSend(amounts).exclusive), 0) : costPrice

/** What is empty is left out. The brief form has no cost price, and sends its date with seconds. */
export function assetToSend(asset: AssetDraft, { isBrief, pc }: { isBrief: boolean; pc: string }): AssetRecord {
  const { inclusive, exclusive } = amountsToSend(asset.amounts)
  const record = {
    description: asset.reason,
    serialNumber: asset.serialNumber,
    dateOfPurchase: isBrief ? withSeconds(asset.date) : asset.date,
    costPrice: isBrief ? null : costPriceOf(asset),
    assetChart: asset.category,
    supID: asset.supplier?.SuppCode,
    paidFrom: asset.account,
    reason: asset.reason,
    exclAmout: exclusive,
    inclAmount: inclusive,
    invoiceNumber: asset.invoiceNumber,
    hasVat: asset.amounts.hasVat,
    pc,
  }
  return Object.fromEntries(Object.entries(record).filter(([, value]) => (value ?? '') !== ''))
}
