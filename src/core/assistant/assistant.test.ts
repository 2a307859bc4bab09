/*
 * Checks the assistant in two steps: first how a text is classified and whether it may go to the
 * language model, then whole answers through `handleUserInput`. The router is a stub and `fetch`
 * is replaced, so no screen opens and nothing leaves the test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { settings } from '@/core/requests/settings'
import { handleUserInput, initAIService } from './assistant'
import { classifyIntent, isModelQuestion } from './intents'

it.each([
  ['go back home', { type: 'NAVIGATE_BACK' }],
  ['Please open debtors', { type: 'NAVIGATE', query: 'please open debtors' }],
  ['enable dark mode on the dashboard', { type: 'NAVIGATE', target: 'dashboard' }],
  ['enable darkmode', { type: 'ACTION', actionId: 'toggleDarkMode' }],
  ['log  out', { type: 'ACTION', actionId: 'logout' }],
  ['login', { type: 'NAVIGATE', target: 'login' }],
  ['who are you', { type: 'UNKNOWN' }],
])('"%s" means %o', (text, intent) => {
  expect(classifyIntent(text)).toEqual(intent)
})

it.each([
  ['what is this?', false],
  ['show me why sales fell', true],
  ['how many debtor notes?', false],
  ['bananas', false],
])('"%s" goes to the model: %s', (text, goes) => {
  expect(isModelQuestion(text)).toBe(goes)
})

describe('an answer', () => {
  // Kept outside the router so that tests can look at its calls; it is reset before each one.
  const push = vi.fn()
  const router = {
    push,
    back: vi.fn(),
    currentRoute: { value: { name: 'stock', path: '/stock', params: {}, meta: {} } },
  }
  beforeEach(() => {
    push.mockReset()
    initAIService({
      router: router as never,
      routeMap: { debtors: { name: 'debtor-search', path: '/debtor-search', aliases: ['debtor'] } },
    })
  })
  // The settings are one object for the whole module, so a key that stayed would reach the next
  // test.
  afterEach(() => void Object.assign(settings, { languageModelKey: '' }))

  it('opens the screen that is named', async () => {
    // "debtors" contains the alias "debtor", which leads to `debtor-search`. The suggestions still
    // belong to the stock screen, where the question was typed.
    expect(await handleUserInput('please open debtors', { execute: true })).toMatchObject({
      text: 'Opening debtor-search.',
      suggestions: ['Search stock for an item', expect.any(String), expect.any(String)],
    })
    // `navigate` also hands over `params` and `query`, both undefined here, so the call is
    // compared in part.
    expect(push).toHaveBeenCalledWith(expect.objectContaining({ name: 'debtor-search' }))
  })

  it('needs a key for the model, and says what the model said', async () => {
    // Makes a new response for each call, because a body can be read only once.
    const send = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('quota', { status: 400 }))
    expect((await handleUserInput('why did sales fall')).text).toContain('not configured')
    expect(send).not.toHaveBeenCalled()

    // The "&" in the key shows that it is encoded: it has to arrive as %26, or it would end the
    // parameter.
    Object.assign(settings, { languageModelKey: 'k&y', languageModelAddress: 'https://model.example' })
    expect((await handleUserInput('why did sales fall')).text).toBe('Gemini request failed: Gemini error 400: quota')
    expect(send.mock.lastCall?.[0]).toBe(
      'https://model.example/v1beta/models/gemini-1.5-flash:generateContent?key=k%26y',
    )

    // An answer may come in several parts, which are joined by line breaks.
    send.mockImplementation(async () =>
      Response.json({ candidates: [{ content: { parts: [{ text: 'Two' }, { text: 'holidays' }] } }] }),
    )
    expect((await handleUserInput('why did sales fall')).text).toBe('Two\nholidays')
  })
})
