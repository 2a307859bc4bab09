import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { transferDebtor } from './requests'

const { controls } = useDemo()

it('asks before a customer who may have moved already is sent to another branch', async () => {
  const transfer = (toDB: string) => transferDebtor({ Id: '1001', Name: 'Ana' }, 'mulonga_kabwata', toDB)
  controls.behave({ path: 'franchise/transfer', reply: {} })
  controls.behave({ path: 'franchise/transfer', breaks: true, times: 1 })
  await expect(transfer('mulonga_ndola')).rejects.toThrow('may have been saved')
  const corrected = transfer('mulonga_cairo')
  await confirmDialog('Send it again?')
  await corrected
})
