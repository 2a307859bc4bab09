/*
 * Pins the sums of a gate line: they rest on the 8 received, not the 10 expected, so 8 × 116 gives
 * 928.
 */
import { expect, it } from 'vitest'
import { lineOfGate } from './gateLines'

it('receives what was counted at the gate, at its cost with VAT', () => {
  const row = {
    gateEntryLineID: 7,
    Plu: '9',
    Description: 'Oil',
    ExpectedQuantity: 10,
    ReceivedQuantity: 8,
    cost: 100,
    TaxLabels: 'A',
    SellingIncl: 145,
    ExpiryDate: null,
  }
  expect(lineOfGate(row, { decimals: 2, taxLabels: [] })).toMatchObject({
    id: 7,
    expected: 10,
    receivedQty: 8,
    unitCost: 116,
    lineCost: 928,
  })
})
