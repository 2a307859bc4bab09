import type { Doubt } from '@/core/dialogs/doubts'

/** The switch stands beside harmless ones, and what an archived account owes still counts in the totals that no list explains. */
export const archivedDebt = (debt: string): Doubt => ({
  title: 'Archive it with a debt?',
  text: `${debt} Once archived, the account is only listed under "Archived".`,
  confirm: 'Archive',
  cancel: 'Cancel',
})
