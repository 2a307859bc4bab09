/*
 * Feeds normalizeError with made-up failures and checks the kind, the surface hint and the
 * sentence for people. The failures are plain objects with the fields of a failed request, so
 * nothing is sent. The last case checks that the auth value of an address stays out of the record.
 */
import { describe, expect, it } from 'vitest'
import { normalizeError } from './classify'

/**
 * With only a status given, the body is empty and there are no headers, so the kind rests on the
 * status alone.
 */
const reply = (status: number, data: unknown = '', headers = {}) => ({
  response: { status, data, headers },
  config: { method: 'get', url: 'https://services/stock/db/1?x=1' },
})

describe('a failure is told apart by what happened', () => {
  it.each([
    ['a gateway that is down', reply(503), 'cloudflare', 'modal'],
    [
      'a refusal by the network in front',
      reply(403, '<html>cloudflare</html>', { Server: 'cloudflare' }),
      'cloudflare',
      'modal',
    ],
    ['a refusal by the service', reply(403, { message: 'No rights' }), 'auth', 'toast'],
    ['a request that took too long', reply(408), 'timeout', 'banner'],
    ['a service that failed', reply(500, 'broken'), 'server', 'modal'],
    ['a refused entry', reply(422, { Message: 'Code used' }), 'validation', 'toast'],
    ['no connection', { code: 'ERR_NETWORK', message: 'Network Error' }, 'network', 'banner'],
    ['a request called off', { code: 'ERR_CANCELED', message: 'canceled' }, 'canceled', 'toast'],
    ['a plain error', new Error('No store is selected.'), 'unknown', 'toast'],
  ])('%s', (_what, failure, kind, surface) => {
    expect(normalizeError(failure)).toMatchObject({ kind, surfaceHint: surface })
  })
})

describe('the sentence for people', () => {
  it.each([
    ['the message inside a JSON text', reply(400, '{"message":"Quantity is missing"}'), 'Quantity is missing'],
    [
      'the message inside bytes',
      reply(400, new TextEncoder().encode('{"message":"Quantity is missing"}')),
      'Quantity is missing',
    ],
    [
      'the title of a page',
      reply(500, '<html><head><title>Database  is full</title></head></html>'),
      'Database is full',
    ],
    [
      'a general text for a page without one',
      reply(500, '<html><body>x</body></html>'),
      'A server error occurred (HTTP 500). Please try again.',
    ],
    ['its own message without a reply', new Error('No store is selected.'), 'No store is selected.'],
  ])('%s', (_what, failure, sentence) => {
    // The sentence is compared whole, so the double space in the page title has to come out as a
    // single one.
    expect(normalizeError(failure).userMessage).toBe(sentence)
  })
})

it('never repeats a sign-in record that an address carries', () => {
  const record = normalizeError({
    code: 'ERR_NETWORK',
    message: 'x',
    config: { url: 'https://services/open?auth=c2VjcmV0&x=1' },
  })
  // `originalError` is blanked because it is the failure as it was given, with the full address in
  // its config. Everything else, such as the endpoint and the technical details, has to be without
  // the value.
  expect(JSON.stringify({ ...record, originalError: null })).not.toContain('c2VjcmV0')
})
