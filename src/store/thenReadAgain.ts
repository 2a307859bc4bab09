import { afterWrite, isUnconfirmed, quietly } from '@/core/failures/errorHandler'

/**
 * For a change of what the data store keeps: reads that again, also when only the answer was lost, since the change may
 * have been saved. Nothing that goes by the kept copy, such as the permission gate, may miss it.
 *
 *     await thenReadAgain(del(address), () => dispatch('getAllUsers'))
 */
export async function thenReadAgain(change: Promise<unknown>, read: () => Promise<unknown>): Promise<void> {
  try {
    await change
  } catch (failure) {
    if (isUnconfirmed(failure)) await quietly(read())
    throw failure
  }
  await afterWrite(read())
}
