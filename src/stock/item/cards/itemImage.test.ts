/*
 * Checks that each form of the service's answer becomes something an image element can show, and
 * that imageData gets the bare text back. The last test picks the databases of a store group.
 */
import { expect, test, vi } from 'vitest'
import type { StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'
import { displayable, groupDatabases, imageData } from './itemImage'

test.each([
  ['bare text', 'QUJD', 'QUJD'],
  ['a data address', 'data:image/jpeg;base64,QUJD', 'QUJD'],
  ['nothing', null, ''],
])('the service answers with %s', async (_case, answer, data) => {
  const shown = await displayable(answer)
  // For nothing, data is empty and the whole expression stays empty, without a prefix.
  expect(shown).toBe(data && `data:image/png;base64,${data}`)
  expect(imageData(shown)).toBe(data)
})

test('a picture that lies elsewhere is fetched, so that it can be sent on', async () => {
  // The three replies are used up in this order, one for each call below: a picture, an empty one
  // and a failure.
  vi.spyOn(window, 'fetch')
    .mockResolvedValueOnce(new Response('ABC'))
    .mockResolvedValueOnce(new Response(''))
    .mockResolvedValueOnce(new Response('', { status: 404 }))
  // QUJD is Base64 for the three bytes of ABC.
  expect(imageData(await displayable('https://pictures.example/1.jpg'))).toBe('QUJD')
  expect(await displayable('https://pictures.example/1.jpg')).toBe('')
  await expect(displayable('https://pictures.example/1.jpg')).rejects.toThrow('404')
})

test('all franchise stores are those of the current group', async () => {
  // The third store names no group and so belongs to every one. The fourth names no database and
  // is left out, though its group fits.
  const stores = [
    { StoreDB: 'one', Group: 'A' },
    { StoreDB: 'two', Group: 'B' },
    { DB: 'three' },
    { StoreName: 'None', Group: 'A' },
  ]
  await Storage.setAllStores(stores as unknown as StoreRecord[])
  await Storage.setCurrentStore({ StoreDB: 'one', Group: 'A' } as StoreRecord)
  expect(await groupDatabases()).toEqual(['one', 'three'])
  await Storage.setCurrentStore({ StoreDB: 'one' } as StoreRecord)
  expect(await groupDatabases()).toEqual(['one', 'two', 'three'])
})
