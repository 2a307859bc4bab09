/*
 * Checks the names published on the window, how settings change service addresses, and two small
 * value helpers. The settings are one shared object that the code reads directly, so they are
 * changed in place and put back after each test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { serviceAddress } from '@/core/requests/addresses'
import { generateUUID } from '@/core/values/ids'
import { snapshot } from '@/core/values/shapes'
import { publishGlobals } from './globals'
import { settings } from '@/core/requests/settings'

/**
 * A copy, since a mere reference would change along with the settings.
 */
const before = { ...settings }
afterEach(() => void Object.assign(settings, before))

it('hosts and support staff find addresses and helpers on the window', () => {
  publishGlobals()
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- names of the page
  const page = window as unknown as Record<string, any>
  expect(page.announcementsApi).toMatch(/second\/MerivaneApi\/api\/v1\/announcements$/)
  expect(page.RECIPE_SUMMARY_API).toMatch(/Franchise_OnlineServer\/recipe\/\{db\}\/summary$/)
  expect(page.stringify({ 'a b': 'x&y' })).toBe('a%20b=x%26y')
  vi.spyOn(console, 'log').mockReturnValue()
  // With 301 entries printed and 300 kept, the oldest is dropped and the log begins at step 2.
  for (let step = 1; step <= 301; step += 1) page.printDebug(`step ${step}`)
  expect(page.getPrintLogs()).toHaveLength(300)
  expect(page.getPrintLogs()[0]).toMatchObject({ step: 'step 2', data: null })
})

it('a deployment can move a service, with or without the last "/"', () => {
  // An empty setting counts as none, so the address is built from the company's host.
  Object.assign(settings, { companyHost: 'https://company.example', franchiseApi: '' })
  expect(serviceAddress('franchiseApi')).toBe('https://company.example/QorvSoftPosOnline/api/')
  // Blanks around the address are removed and the missing "/" is added. `StockTemplateApi` follows
  // the same setting.
  Object.assign(settings, { franchiseApi: ' https://other.example/api ' })
  expect([serviceAddress('franchiseApi'), serviceAddress('StockTemplateApi')]).toEqual([
    'https://other.example/api/',
    'https://other.example/api/',
  ])
})

it('identifiers have their fixed places, and a snapshot is a copy', () => {
  expect(generateUUID()).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/)
  const value = { list: [1] }
  expect(snapshot(value)).toEqual(value)
  // The inner list must be another object too, so a shallow copy wouldn't pass.
  expect(snapshot(value).list).not.toBe(value.list)
})
