/*
 * Feeds unpostedInvoices one mixed list in which nearly every invoice has a different ground for
 * being left out, so that a single expected result covers the rules together. Only A remains, and
 * once, despite its two failures.
 */
import { expect, it } from 'vitest'
import type { InvoicePostAttempt } from '@/store/integrations/invoicePostings'
import { unpostedInvoices } from './unposted'

/**
 * Without an attempt number, attempts are compared by time: the duplicate of 'known' at 11:00
 * makes good its failure at 10:00.
 */
const attempt = (invoiceNumber: string, status: string, attemptNumber?: number, time = '10:00') =>
  ({ invoiceNumber, status, attemptNumber, lastUpdatedAt: `2026-03-01T${time}:09.123Z` }) as InvoicePostAttempt

it('offers each failed invoice once, and none that went through later or waits in the queue', () => {
  const recent = [
    attempt('A', 'FAILED', 2),
    attempt('A', 'FAILED', 1),
    attempt('posted', 'SUCCESS', 2),
    attempt('posted', 'FAILED', 1),
    attempt('known', 'DUPLICATE', undefined, '11:00'),
    attempt('known', 'FAILED'),
    attempt('waiting', 'PENDING', 2),
    attempt('waiting', 'FAILED', 1),
    attempt('lower case', 'failed', 1),
    attempt('filtered', 'FAILED', 1),
  ]
  // Attempts are counted, also where their numbers arrive as texts.
  for (const [status, number] of Object.entries({ SUCCESS: '10', FAILED: '9' }))
    recent.push(attempt('tenth', status, number as unknown as number))
  // With neither number nor time the order can't be told, and the success wins.
  for (const status of ['SUCCESS', 'FAILED']) recent.push({ ...attempt('undated', status), lastUpdatedAt: '' })
  // For 'filtered' the list holds only the failure; its success is known from the history alone.
  const historyOf = (invoice: string) => (invoice === 'filtered' ? [attempt(invoice, 'SUCCESS', 2)] : [])
  expect(unpostedInvoices(recent, historyOf)).toEqual(['A'])
})
