import { messageOf } from './messageOf'

/** Runs one step of several: a failure is logged, and the others still run. */
export async function attempt(step: string, work: () => unknown): Promise<void> {
  try {
    await work()
  } catch (error) {
    console.warn(`${step}:`, messageOf(error))
  }
}
