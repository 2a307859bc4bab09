import { getList, tickets } from '@/core/requests/http'

export interface SupportMember {
  id: number | string
  username: string
}

/** Who works at the maker's support desk. */
export function getSupportStaff(): Promise<SupportMember[]> {
  return getList(tickets`support/getActiveSupportStaff`)
}
