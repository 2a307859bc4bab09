/*
 * Turns a row of a gate entry into a line that the shared capture code can work with.
 */
import { toNumber } from '@/core/values/numbers'
import { costWithVat, started, type LineRules } from '@/shared/capture/lines/lines'
import type { GateEntryLine, GrvLine } from '@/store/purchasing/stockReceive'

export interface GateLine extends GrvLine {
  id: number
  expected: number
}

/** The gate names its costs without VAT, and in the order's currency already. */
export function lineOfGate(row: GateEntryLine, rules: LineRules): GateLine {
  const line = {
    PLU: row.Plu,
    Description: row.Description,
    Description2: row.Description2,
    expire: row.ExpiryDate,
    receivedQty: toNumber(row.ReceivedQuantity),
    unitCost: costWithVat(row.cost, row.TaxLabels, rules),
    selling: toNumber(row.SellingIncl),
  }
  // `started` gets the capture fields alone; the gate's two are added afterwards, so the expected
  // quantity has no part in the line cost.
  return { ...started(line, rules.decimals), id: row.gateEntryLineID, expected: toNumber(row.ExpectedQuantity) }
}
