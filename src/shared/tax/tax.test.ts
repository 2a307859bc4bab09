/*
 * Runs the tax rates and the VAT look-up against the demo server, whose faults and replies each
 * test sets before it calls. The first group empties the store's lists and checks that
 * `requireRates` refills them or fails. The second tells three outcomes of the look-up apart:
 * registered, not registered, and no answer, which has to throw so that it can't pass for "not
 * registered".
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { commit, dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { requireRates } from './rates'
import { isStoreVatRegistered, isVatRegistered, useVatRegistration } from './vatRegistration'

const demo = useDemo()
const lookUp = 'AndroidLogin/TPIN'

describe('tax labels and currencies that did not arrive with the store', () => {
  beforeEach(() => {
    commit('setTaxLabels', [])
    commit('setStoreCurrencies', [])
  })

  it('are asked for again, and then no more', async () => {
    await requireRates()
    await requireRates()
    expect(getters.getZraCategoryByLabel('A')?.TaxRate).toBe(0.16)
    expect(getters.getCurrencyBySymbol('$')?.Rate).toBeGreaterThan(1)
    // One request for two calls: a list that has arrived is not asked for again.
    expect(demo.controls.requests('zra_category')).toHaveLength(1)
  })

  it.each([
    [{ path: 'zra_category', status: 503 }, 'tax labels'],
    [{ path: 'zra_category', reply: { rows: 4 } }, 'tax labels'],
    [{ path: 'currency/', status: 500 }, 'currencies'],
  ])('stop the work after %j', async (fault, missing) => {
    demo.controls.behave(fault)
    await expect(requireRates()).rejects.toThrow(`The ${missing} could not be loaded`)
  })

  it('never make an amount free of VAT', async () => {
    // Only the first request fails, so the second call loads the rates and finds 116 - 116 / 1.16
    // = 16.
    demo.controls.behave({ path: 'zra_category', status: 503, times: 1 })
    const vat = () => dispatch('getVatAmount', { a: 116, incl: true, TaxLabels: 'A' })
    await expect(vat()).rejects.toThrow()
    expect(await vat()).toBeCloseTo(16)
  })

  it('have rates that are numbers, however they were sent', async () => {
    demo.controls.behave({ path: 'zra_category', reply: [{ TaxLabel: 'A', TaxName: 'Standard', TaxRate: '0.16' }] })
    await requireRates()
    expect(getters.getTaxLabels[0]?.TaxRate).toBe(0.16)
  })
})

describe('the taxpayer look-up', () => {
  afterEach(() => void vi.useRealTimers())

  it.each([
    [{ taxTypes: 'Income Tax, VALUE ADDED TAX' }, true],
    [{ tpin: '1', taxTypes: 'Turnover Tax' }, false],
    [{ tpin: '1', taxPayerName: 'Brite' }, false],
    ['Invalid TPIN', false],
    ['Send TPIN: and its ten digits', false],
  ])('reads %j as %s', async (reply, isRegistered) => {
    demo.controls.behave({ path: lookUp, reply })
    expect(await isVatRegistered('1')).toBe(isRegistered)
  })

  it('asks nothing about a text without a digit', async () => {
    expect(await isVatRegistered('N/A')).toBe(false)
    expect(demo.controls.requests(lookUp)).toEqual([])
  })

  it.each([
    [400, 'Invalid TPIN'],
    [404, { message: 'No taxpayer has this number' }],
    [422, { success: false, message: 'Ten digits, please' }],
  ])('takes a refusal with status %i for an answer: %j', async (status, reply) => {
    demo.controls.behave({ path: lookUp, status, reply })
    expect(await isVatRegistered('1')).toBe(false)
  })

  it.each([
    [404, { status: 404, error: 'Not Found', path: '/AndroidLogin/TPIN/1' }],
    [404, '<html><title>404</title></html>'],
    [403, { message: 'Signed out' }],
    [503, 'Invalid TPIN'],
  ])('takes status %i for no answer: %j', async (status, reply) => {
    demo.controls.behave({ path: lookUp, status, reply })
    await expect(isVatRegistered('1')).rejects.toThrow()
  })

  it.each([[''], ['OK'], [{}], [[]], [{ success: false }]])('takes %j for no answer', async (reply) => {
    demo.controls.behave({ path: lookUp, reply })
    await expect(isVatRegistered('1')).rejects.toThrow()
  })

  it('goes on with the number of the registration when the settings are out of reach', async () => {
    // Without the settings, the number comes from `Addr3` of the registration.
    demo.controls.behave({ path: /Online$/, status: 503 })
    expect(await isStoreVatRegistered()).toBe(true)
  })

  it('holds a save for seconds only', async () => {
    // This must precede `answer()`, which sets its timer at once. The look-up would take ten
    // minutes, but the wait ends after 5000 ms. The value is still undefined because no earlier
    // test here has stored an answer through `useVatRegistration`.
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    demo.controls.behave({ path: lookUp, delay: 600_000 })
    const answer = useVatRegistration().answer()
    await vi.advanceTimersByTimeAsync(5000)
    expect(await answer).toBeUndefined()
  })
})
