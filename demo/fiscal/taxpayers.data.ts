/*
 * Keeps a registry of taxpayers, made of fixed companies and of the suppliers, and looks numbers
 * up in it. Suppliers registered for VAT are named LIMITED and the others ENTERPRISE, with tax
 * types to match.
 */
import { makeSuppliers } from '../purchasing/suppliers.data.ts'

export interface Taxpayer {
  tpin: string
  taxPayerName: string
  taxTypes: string
}

/**
 * Tax types are one text with commas, not a list.
 */
const vat = 'Value Added Tax, Income Tax, Pay As You Earn'

/** Whoever has a number of ten digits is registered, also where the demo has no name for them. */
export function taxpayerOf(tpin: string): Taxpayer | undefined {
  // Known names come first. Otherwise '1234567890' becomes "TAXPAYER 7890", while '12345' gives
  // undefined.
  const known = taxpayers.find((taxpayer) => taxpayer.tpin === tpin)
  return (
    known ?? (/^\d{10}$/.test(tpin) ? { tpin, taxPayerName: `TAXPAYER ${tpin.slice(-4)}`, taxTypes: vat } : undefined)
  )
}

/** Companies that the revenue authority knows. */
export const taxpayers: Taxpayer[] = [
  { tpin: '1002345678', taxPayerName: 'MULONGA FRESH LIMITED', taxTypes: vat },
  { tpin: '1001122334', taxPayerName: 'CHISOMO MILLING COMPANY LIMITED', taxTypes: vat },
  { tpin: '1003344556', taxPayerName: 'KARIBA BEVERAGES LIMITED', taxTypes: vat },
  { tpin: '1004455667', taxPayerName: 'CHILENJE GUEST HOUSE', taxTypes: 'Turnover Tax' },
  { tpin: '1005566778', taxPayerName: 'KAFUE ROAD MOTORS LIMITED', taxTypes: vat },
  { tpin: '1006677889', taxPayerName: 'COPPERBELT DIGGERS CATERING LIMITED', taxTypes: vat },
  { tpin: '1007788990', taxPayerName: 'KAMWALA TRADING', taxTypes: 'Turnover Tax, Pay As You Earn' },
  { tpin: '1008899001', taxPayerName: 'LUSAKA GARDEN HOTEL LIMITED', taxTypes: vat },
  ...makeSuppliers({ cell: '' }).map(({ TPin, SupplierName, Vat_Reg }) => ({
    tpin: TPin,
    taxPayerName: `${SupplierName.toUpperCase()} ${Vat_Reg ? 'LIMITED' : 'ENTERPRISE'}`,
    taxTypes: Vat_Reg ? vat : 'Turnover Tax',
  })),
]
