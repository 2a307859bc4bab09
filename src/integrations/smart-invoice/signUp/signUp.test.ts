/*
 * Runs the sign-up for smart invoicing against the demo back office: first the filing of the
 * printed form, then the reading of the stores that may sign up. The requests that the demo
 * recorded show what was sent, and its controls make a service fail.
 */
import { expect, test } from 'vitest'
import type { SmartInvoiceRepresentative } from '@/store/fiscal/smartInvoicing'
import type { StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'
import { getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { readStoresToSignUp, signUp } from './signUp'

const demo = useDemo()

test('one form is filed for every store, headed by the first of them and not by the current one', async () => {
  const stores = ['mulonga_ndola', 'mulonga_head', 'mulonga_kabwata']
  const [DB, ...branches] = stores.map(btoa)
  await signUp(
    stores.map((StoreDB) => ({ StoreDB })),
    { signature: 'iVBOR' } as SmartInvoiceRepresentative,
  )

  const file = expect.stringMatching(/^JVBER/)
  expect(demo.controls.requests('export-pdf')).toMatchObject([
    { headers: { db: DB }, body: { DB, storeDBs: [DB, ...branches] } },
  ])
  // The header names the store that is open, while the body is headed by the first store of the
  // list. Each remaining store gets the same file.
  expect(demo.controls.requests('submitDocs')).toMatchObject([
    {
      headers: { db: btoa('mulonga_cairo') },
      body: { commitmentForm: { DB, file }, branchFiles: branches.map((branch) => ({ DB: branch, file })) },
    },
  ])
  expect(getters.getDocSubmissionStatus).toBe(true)
})

test('a store that came without its franchise group is completed before the others of the group are looked up', async () => {
  // Without its group, the stored record has to be completed before the group's stores can be
  // read.
  const { Group: _group, ...bare } = (await Storage.getCurrentStore())!
  await Storage.setCurrentStore(bare as StoreRecord)
  demo.controls.behave({ path: 'stores/getByDb', status: 500, times: 1 })
  // The single failure surfaces as itself, not as a missing group, and the next call succeeds
  // because it asks again.
  await expect(readStoresToSignUp()).rejects.not.toThrow('no franchise group')
  expect(await readStoresToSignUp()).toMatchObject([{ StoreDB: 'mulonga_head' }])
})
