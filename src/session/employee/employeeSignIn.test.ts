/*
 * Signs employees in against the demo service while the lists of rights fail, change or lag
 * behind.
 */
import { expect, it } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import { router } from '@/core/navigation/router'
import { findGroup } from '@/store/session/securities'
import { useDemo } from '@/testing/demo'
import { signInEmployee } from './employeeSignIn'

const demo = useDemo()

it('judges by the rights that somebody has by now, and by the kept ones while they can not be read', async () => {
  router.addRoute({ path: '/stock', name: 'stock', component: {} })
  // The right is withdrawn at the service only. As the first reading fails, that sign-in still
  // goes by the kept rights; the second reads the change.
  findGroup(demo.world.storeOf(undefined).groups.rows, 'Manager')!.Boffice = 0
  const signIn = () => signInEmployee('1234', { to: { name: 'stock' }, context: 'test' })
  demo.controls.behave({ path: 'empsecurity', status: 503, times: 1 })
  expect(await signIn()).toBe('')

  // Not awaited yet, because the sign-in stays pending until its question is answered below.
  const refused = signIn()
  await expect.poll(() => openQuestions.length).toBe(1)
  openQuestions[0]!.answer({ by: 'escape', confirmed: false, values: {} })
  expect(await refused).toBe('Permission denied.')
})

it('tells a wrong password at once, however slow the lists of rights are', async () => {
  // A sign-in that waited for the lists would be held up by this delay before it could answer.
  demo.controls.behave({ path: 'empsecurity', delay: 60_000 })
  expect(await signInEmployee('9999', { to: { name: 'stock' }, context: 'test' })).toBe('Incorrect Password')
})
