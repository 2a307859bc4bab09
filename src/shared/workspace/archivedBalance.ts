import type { Doubt } from '@/core/dialogs/doubts'

/** The switch stands beside harmless ones, and an archived account's balance still counts in the totals that no list explains. */
export const archivedBalance = (balance: string): Doubt => ({
  title: 'Archive it with an open balance?',
  text: `${balance} Once archived, the account is only listed under "Archived".`,
  confirm: 'Archive',
  cancel: 'Cancel',
})
