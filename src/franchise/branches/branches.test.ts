/*
 * Pins how a branch is matched to an address key and to the account's records, how health flags
 * are filtered and coloured, and what a store room takes over from its branch. Branch rows pass
 * through `readStore` first, so these cases also rely on how it maps service fields such as
 * `database` to `StoreDB`.
 */
import { describe, expect, it } from 'vitest'
import { readStore } from '@/core/storage/storeRecords'
import { laidOverAccount } from '@/shared/branches/sessionStores'
import { accountStoreOf, branchByKey } from './branch'
import { flagTone, healthChip, visibleFlags } from './health'
import { branchRoomRequest } from './storeRoom'

describe('a branch', () => {
  // The annex stands first on purpose: a match on part of a name would return it for "Kabwata".
  const account = [
    { StoreName: 'Kabwata Annex', StoreDB: 'annex', CustomerID: 11, mainCustomerID: 9, Group: 'G' },
    { StoreName: 'Kabwata', StoreDB: 'kabwata', CustomerID: 1, mainCustomerID: 9, Group: 'G' },
  ]

  it.each([
    ['1', 'One'],
    ['KAB', 'Eleven'],
    ['ka', undefined],
    ['', undefined],
  ])('named "%s" in the address is %s', (key, name) => {
    // Key "1" is both the reference of Two and the id of One, which stands last: ids of the whole
    // list are tried before any reference.
    const rows = [
      { id: 11, storeName: 'Eleven', reference: 'kab' },
      { id: 2, storeName: 'Two', reference: '1' },
      { id: 1, storeName: 'One' },
    ]
    expect(branchByKey(rows.map(readStore), key)?.StoreName).toBe(name)
  })

  it.each([
    ['its database before its name', { storeName: 'Kabwata Annex', database: 'kabwata' }, 'kabwata'],
    ['its exact name, not one that holds it', { storeName: 'kabwata' }, 'kabwata'],
    ['no namesake with another database', { storeName: 'Kabwata', database: 'other' }, undefined],
    ['no empty field', {}, undefined],
  ])('is matched to the account by %s', (_, row, database) => {
    expect(accountStoreOf(readStore(row), account)?.StoreDB).toBe(database)
  })

  it('keeps group and head office as a store of the session', () => {
    const laid = (database: string) => laidOverAccount(readStore({ id: 70, storeName: 'Ltd', database }), account, 5)
    // The account's name and customer number replace the row's, while the row's own id 70 stays.
    expect(laid('kabwata')).toMatchObject({
      StoreName: 'Kabwata',
      CustomerID: 1,
      mainCustomerID: 9,
      Group: 'G',
      id: 70,
    })
    // Without an account record, the id serves as `CustomerID` and the 5 passed in as head office.
    const ofNoAccount = { StoreName: 'Ltd', StoreDB: 'new', CustomerID: 70, mainCustomerID: 5, Group: 'G' }
    expect(laid('new')).toMatchObject(ofNoAccount)
    const alone = { StoreName: 'Depot', StoreDB: 'depot', CustomerID: 12 }
    const depot = readStore({ id: 12, storeName: 'Depot', database: 'depot' })
    expect(laidOverAccount(depot, [...account, alone], 5).Group).toBeUndefined()
  })
})

describe('health', () => {
  // C and D are of neither kind for the filter: a level must be exactly "RED", and a severity must
  // equal a word, not just hold it. They disappear only when both kinds are off.
  const flags = [
    { code: 'A', severity: 'Red', description: 'Till Offline' },
    { code: 'B', level: 'YELLOW' },
    { code: 'C', level: 'red' },
    { code: 'D', severity: 'very critical' },
  ]

  it.each([
    [true, true, '', 'ABCD'],
    [true, false, '', 'ACD'],
    [false, true, '', 'BCD'],
    [false, false, '', ''],
    [true, true, 'offline', 'A'],
  ])('critical %s, warnings %s, search "%s" shows %s', (showsCritical, showsWarnings, search, codes) => {
    expect(
      visibleFlags(flags, { showsCritical, showsWarnings, search })
        .map(({ code }) => code)
        .join(''),
    ).toBe(codes)
  })

  it('colours a severity that merely holds the word, and puts critical before warnings', () => {
    expect(flags.map(flagTone)).toEqual(['bad', 'warning', undefined, 'bad'])
    const reports = [{ redCount: 3, yellowCount: 2 }, { yellowCount: 2 }, {}]
    expect(reports.map((report) => healthChip(report).text)).toEqual(['3 critical', '2 warnings', 'Healthy'])
  })
})

describe('a store room', () => {
  const room = { storeName: 'Back', storeReference: 'B', email: 'b@shop.example', localid: 'x' }
  const request = (branch: object, details: object) =>
    branchRoomRequest(room, { branch: readStore(branch), details }, 9)

  it('inherits from the registration, then from the branch', () => {
    // An empty `Addr2` becomes null and is left out of the location, which falls back to the
    // address because no location key is filled.
    expect(request({ cell: '097', type: 4 }, { Addr1: 'Plot 1', Addr2: '', Addr3: 'TPIN : 100 234' })).toMatchObject({
      tpin: '100234',
      address2: null,
      Cell: '097',
      storeLocation: 'Plot 1',
      storeRoom: true,
      business_type_id: 4,
      queryParams: { mainCustomerID: 9 },
    })
    // A blank location counts as none, so the branch's `mapUrl` is next, ahead of the address.
    expect(request({ mapUrl: 'map' }, { location: ' ', Addr1: 'Plot 1' }).storeLocation).toBe('map')
  })

  it("has no business type when the branch's is empty", () => {
    // An empty string still counts as found, and the branch is looked at before the details, so
    // the 2 is never reached.
    expect(request({ businessType: '' }, { businessType: 2 })).not.toHaveProperty('businessType')
  })
})
