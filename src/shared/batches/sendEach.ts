import { setLoadingMessage, whileLoading } from '@/core/messages/loading'
import { beginWork } from '@/core/navigation/waiting/holding'

/** One of many requests, and how it ended. */
export type Ended<Item, Result> = { item: Item; result: Result } | { item: Item; failure: unknown }

/** More would only queue up in the browser, where nobody can tell whether they have left. */
const atOnce = 6

/**
 * Sends a request for each item, a few at a time, and shows how far it is. Never fails. When the user stops waiting, the
 * requests under way end like a lost connection, and the other items come back as `unsent`.
 *
 *     const { ended, unsent } = await sendEach(invoices, 'Sending invoices', postInvoice)
 */
export function sendEach<Item, Result>(items: readonly Item[], words: string, send: (item: Item) => Promise<Result>) {
  const ended: Ended<Item, Result>[] = []
  let sent = 0
  let answered = 0
  const progress = () => `${words}: ${answered} of ${items.length}`

  return whileLoading(async () => {
    const work = beginWork()
    async function sendOn(): Promise<void> {
      while (sent < items.length && !work.isStopped()) {
        const place = sent++
        const item = items[place]!
        ended[place] = await send(item).then(
          (result) => ({ item, result }),
          (failure: unknown) => ({ item, failure }),
        )
        answered += 1
        setLoadingMessage(progress())
      }
    }
    await Promise.all(Array.from({ length: atOnce }, sendOn))
    work()
    return { ended, unsent: items.slice(sent) }
  }, progress())
}

/** "3 succeeded, 1 failed", and where there are any, how many may have been sent all the same, and how many were not. */
export function summaryOf(
  succeeded: string,
  { failed, unanswered, unsent }: Record<'failed' | 'unanswered' | 'unsent', number>,
) {
  return [
    succeeded,
    `${failed} failed`,
    unanswered && `${unanswered} without an answer`,
    unsent && `${unsent} not sent`,
  ]
    .filter(Boolean)
    .join(', ')
}
