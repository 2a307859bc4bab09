import { getters } from '@/store/store'

/** What is entered for an account that expenses or assets are booked on. */
export interface CategoryEntry {
  name: string
  /** Name of the currency. */
  currency: string
}

export const categoryEntry = (row?: { chartName: string; currency: string }): CategoryEntry => ({
  name: row?.chartName ?? '',
  currency: row?.currency ?? '',
})

/** The service records who wrote a category, so it takes an employee too. */
export function problemWith({ name, currency }: CategoryEntry): string {
  return name.trim() && currency && getters.getCurrentUser.Username ? '' : 'Please fill in all required fields.'
}
