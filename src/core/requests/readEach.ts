/** As many requests as a browser sends to one service before others have to wait. */
export const atOnce = 6

/** Reads something of each, a few at a time; the replies stand in the order given. Fails unless all could be read. */
export async function readEach<Item, Reply>(
  items: readonly Item[],
  read: (item: Item) => Promise<Reply>,
): Promise<Reply[]> {
  const replies: Reply[] = []
  while (replies.length < items.length) {
    const next = items.slice(replies.length, replies.length + atOnce)
    replies.push(...(await Promise.all(next.map(read))))
  }
  return replies
}
