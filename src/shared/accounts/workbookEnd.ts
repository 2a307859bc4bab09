import { showInfo } from '@/core/messages/messages'

/** For a workbook of accounts, which has as many of them as the list: nobody shall take it for all. */
export function tellWhereItEnds(listed: readonly unknown[], limit: number | null): void {
  if (limit && listed.length >= limit) showInfo(`Only the first ${limit} are in the file. For all, raise the limit.`)
}
