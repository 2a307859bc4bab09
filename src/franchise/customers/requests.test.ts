/*
 * Runs the customer requests against the demo services and checks what is asked and sent.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { settings } from '@/core/requests/settings'
import { saveDebtor, transferDebtor } from './requests'

const { controls } = useDemo()

it('asks before a customer who may have moved already is sent to another branch', async () => {
  const transfer = (toDB: string) => transferDebtor({ Id: '1001', Name: 'Ana' }, 'mulonga_kabwata', toDB)
  controls.behave({ path: 'franchise/transfer', reply: {} })
  // Breaks the first transfer only; the next one gets the reply set above.
  controls.behave({ path: 'franchise/transfer', breaks: true, times: 1 })
  await expect(transfer('mulonga_ndola')).rejects.toThrow('may have been saved')
  // Awaited only after the dialog is confirmed, which it waits for. Another destination still
  // asks, since the `books` text names just the customer and the branch left.
  const corrected = transfer('mulonga_cairo')
  await confirmDialog('Send it again?')
  await corrected
})

it('saves a number without its plus where the branch keeps it so', async () => {
  const numberSavedIn = async (database: string) => {
    await saveDebtor(database, { Id: '1001', Name: 'Ana', CellNumber: '+260966123456' } as never)
    return controls.requests(`debtor/${database}`).at(-1)!.body
  }
  settings.stripCellPlusStoreDBs = ['mulonga_kabwata']
  expect(await numberSavedIn('mulonga_kabwata')).toMatchObject({ CellNumber: '260966123456' })
  expect(await numberSavedIn('mulonga_ndola')).toMatchObject({ CellNumber: '+260966123456' })
  // The settings object is shared, so the list is emptied again.
  settings.stripCellPlusStoreDBs = []
})
