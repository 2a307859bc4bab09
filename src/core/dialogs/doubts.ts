import { confirmed } from './questions'

/** Why what is about to be booked or changed looks like a slip, as a question of its own. */
export interface Doubt {
  title: string
  text: string
  confirm: string
  cancel: string
  /** What is booked can't be taken back. */
  danger?: boolean
}

/** Whether the user wants it all the same. However many doubts there are, this is one question, which the first one names. */
export async function isMeant(...found: (Doubt | undefined)[]): Promise<boolean> {
  const doubts = found.filter((doubt) => doubt !== undefined)
  if (!doubts[0]) return true
  return confirmed({ ...doubts[0], text: doubts.map(({ text }) => text).join('\n'), icon: 'warning' })
}
