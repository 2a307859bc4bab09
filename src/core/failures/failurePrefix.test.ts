/*
 * Lets requests to the demo service fail in different ways and checks which failures gain the
 * prefix: refusals and failed reads do, while a write with a lost answer and a canceled request
 * keep their own words.
 */
import { CanceledError } from 'axios'
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { franchise, get, post } from '@/core/requests/http'
import { readable } from './classify'
import { tellInPlace } from './errorHandler'
import { withFailurePrefix } from './failurePrefix'

const { controls } = useDemo()
const save = (prefix: string) => withFailurePrefix(prefix, post(franchise`probe/save`)).catch(tellInPlace)

// A prefix that ends in a full stop gets only a space before the reason, any other gets a colon.
it.each([
  ['Failed to save', 'Failed to save: The name is taken'],
  ['Failed to save.', 'Failed to save. The name is taken'],
])('puts "%s" before the reason of a refusal', async (prefix, told) => {
  controls.behave({ path: 'probe/save', status: 409, reply: { message: 'The name is taken' } })
  expect(await save(prefix)).toBe(told)
})

it.each([
  [{ breaks: true }, /^The notes were merged, but their stock was not checked: Unable to reach the service/],
  [{ status: 409, reply: { message: 'Note 7 was canceled' } }, /^The notes were merged.*: Note 7 was canceled$/],
])('keeps the prefix whatever the reason: %j', async (fault, told) => {
  controls.behave({ path: 'probe/stock', ...fault })
  const stock = get(franchise`probe/stock`)
  const checked = withFailurePrefix('The notes were merged, but their stock was not checked', stock)
  expect(await checked.catch(tellInPlace)).toMatch(told)
})

it('does not call a write failed whose answer was lost', async () => {
  // A 504 leaves open whether the write went through, so its failure is passed on without the
  // prefix.
  controls.behave({ path: 'probe/save', status: 504 })
  const told = await save('Failed to save')
  expect(told).toContain('may have been saved')
  expect(told).not.toContain('Failed to save')
})

it('makes no failure of a request that the user called off', async () => {
  const calledOff = readable(new CanceledError())
  // `toBe` demands the same object: a new Error around it would no longer carry
  // `normalizedError.isCanceled`.
  await expect(withFailurePrefix('Failed to save', Promise.reject(calledOff))).rejects.toBe(calledOff)
})
