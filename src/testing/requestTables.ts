import { expect, it, onTestFinished } from 'vitest'
import type { DemoServer } from '@demo/demo'
import { customTab, period, setPeriod } from '@/core/values/period'

/** The shared period while `itSends` runs. It is none of the usual ones, so no action can arrive at it by itself. */
export const chosenPeriod = { from: '2026-03-02', to: '2026-03-09' }

/** The signed-in employee and the workstation, as writes record them. */
export const employee = 'Chanda'
export const workstation = expect.stringMatching(/device-1$/)

/**
 * One test for each row: the action sends exactly this body, or its first request has this query. Writes of money and
 * stock state their body here, lists their period.
 *
 *     itSends(demo, run, { closeSafe: { body: { chart_id: 1001, amount: 10, user: employee } } })
 */
export function itSends(
  demo: DemoServer,
  run: (action: string) => Promise<unknown>,
  rows: Record<string, { body: unknown } | { query: Record<string, unknown> }>,
): void {
  it.each(Object.entries(rows))('%s sends what its service expects', async (action, expected) => {
    const { tab, range } = period
    onTestFinished(() => setPeriod(tab, range))
    setPeriod(customTab, { ...chosenPeriod })

    await run(action)

    const { received } = demo.controls
    // Before it books, it may ask whether that is still open.
    if ('body' in expected) expect(received.map(({ body }) => body)).toContainEqual(expected.body)
    if ('query' in expected) expect(received[0]?.query).toEqual(expected.query)
  })
}
