/*
 * Runs the store's fiscal actions against the demo service, whose replies the cases set with
 * `behave`, and checks what the caller and the user get. The refusal cases retry one invoice
 * twice: first through the raw action, which leaves the telling to its caller, then through the
 * action that opens a question itself. The remaining cases cover the registration status, the
 * lookup of tax labels, an unknown taxpayer number and the currency list.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { needsNoNotice } from '@/core/failures/errorHandler'
import { openQuestions } from '@/core/dialogs/questions'
import { useDemo } from '@/testing/demo'
import { commit, dispatch, getters } from '@/store/store'
import type { SmartInvoiceRetryError } from './smartInvoicing'

const support = 'Please contact support: 260970000000'
const notReached = "This invoice has not reached ZRA's portal. Please try sending it again later."

const demo = useDemo()

describe('an invoice that the revenue authority refuses', () => {
  // Empties the shared list in place; questions left by one case would otherwise be counted in the
  // next.
  beforeEach(() => void openQuestions.splice(0))

  it.each([
    [503, {}, 'SERVICE_UNAVAILABLE', notReached, notReached],
    [
      500,
      { response: { type: 'NullPointerException: Sale.getRefundNumber() is null' } },
      'MISSING_REFUND_NUMBER',
      `Unable to process smart invoice due to missing refund number. ${support}`,
      `Unable to process smart invoice due to missing refund number.\n${support}`,
    ],
    [
      400,
      { response: { Code: '910', Message: 'Rate <b>A</b> unknown' } },
      '910',
      'Rate <b>A</b> unknown',
      `ZRA failure Code: 910\nRate <b>A</b> unknown\n${support}`,
    ],
    [400, { response: {} }, '', 'An error occurred', `An error occurred\n${support}`],
  ])('with status %i: %j', async (status, reply, code, message, text) => {
    demo.controls.behave({ path: 'sendSmartInvoice', status, reply })

    const raw = (await dispatch('retrySmartInvoicesRaw', '1').catch(
      (failure: unknown) => failure,
    )) as SmartInvoiceRetryError
    expect([raw.code, raw.message]).toEqual([code, message])
    // The raw action has to stay silent, so the single question expected below can only come from
    // the second dispatch.
    expect(openQuestions).toHaveLength(0)

    const failure = await dispatch('retrySmartInvoice', '1').catch((reason: unknown) => reason)
    expect(needsNoNotice(failure)).toBe(true)
    expect(openQuestions.map(({ question }) => [question.title, question.text])).toEqual([
      ['Smart Invoice Error', text],
    ])
  })
})

it.each([
  [true, true],
  [{ id: 4, tpin: '1002345678' }, true],
  ['Saved', true],
  ['', false],
  [{}, false],
  [false, false],
])('a store whose device set-up is answered with %j is registered: %s', async (reply, isRegistered) => {
  // Starts from null, so that a status left by the case before can't pass for the outcome of this
  // reply.
  commit('setSmartInvoicingStatus', null)
  demo.controls.behave({ path: 'zra_monitoringinfo', reply })
  await dispatch('saveSmartInvoiceData', {} as never)
  expect(getters.getSmartInvoicingStatus).toBe(isRegistered)
})

describe('tax labels and taxpayers', () => {
  it('finds a label whatever its letter case', async () => {
    await dispatch('getAllTaxLabels')
    expect(getters.getZraCategoryByLabel('a')?.TaxRate).toBe(0.16)
    expect(getters.getZraCategoryByLabel('')).toBeUndefined()
  })

  it('refuses a number that nobody has', async () => {
    await expect(dispatch('checkZRADetails', '1')).rejects.toThrow('Invalid TPIN')
  })

  it('keeps currencies apart from countries', async () => {
    expect(await dispatch('getZraSupportedCurrencies')).toEqual(getters.getZraSupportedCurrencies)
    // The address that the currencies come from ends in `getZraSupportedCountries`, so the two
    // lists are easily mixed up.
    expect(getters.getZraSupportedCountries.map(({ code }: { code?: string }) => code)).not.toContain('ZMW')
  })
})
