import { readDate } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import type { StockTemplateRecord, TemplateCategoryNode } from '@/store/franchise/franchiseTemplates'

/** The kinds of item data that a template can carry to the branches, with their words in the form and in the summary. */
export const syncOptions = [
  {
    field: 'syncItemSettings',
    label: 'Item Settings',
    hint: 'Sync item configurations',
    summary: 'Basic item configuration and settings',
  },
  {
    field: 'syncCaseSettings',
    label: 'Case Settings',
    hint: 'Sync case configurations',
    summary: 'How items are packaged and grouped',
  },
  {
    field: 'syncCooking',
    label: 'Cooking',
    longLabel: 'Cooking Instructions',
    hint: 'Sync cooking information',
    summary: 'Cooking methods and instructions',
  },
  { field: 'syncRecipes', label: 'Recipes', hint: 'Sync recipe details', summary: 'Recipe details and ingredients' },
  {
    field: 'syncPrices',
    label: 'Prices',
    hint: 'Sync pricing information',
    summary: 'Item pricing and cost information',
  },
  { field: 'syncTaxRates', label: 'Tax Rates', hint: 'Sync tax rate settings', summary: 'Tax configuration and rates' },
] as const

export type TemplateDraft = ReturnType<typeof draftOf>

/** The fields that a save sends. Without a template they are those of a new one. */
export function draftOf(template: Partial<StockTemplateRecord> = { syncItemSettings: true }) {
  return {
    name: template.name ?? '',
    description: template.description ?? '',
    franchiseGroupId: Number(template.franchiseGroupId) || null,
    categoryIds: (template.categoryIds ?? []).map(String),
    syncItemSettings: isSet(template.syncItemSettings),
    syncCaseSettings: isSet(template.syncCaseSettings),
    syncCooking: isSet(template.syncCooking),
    syncRecipes: isSet(template.syncRecipes),
    syncPrices: isSet(template.syncPrices),
    syncTaxRates: isSet(template.syncTaxRates),
    autoSync: isSet(template.autoSync),
  }
}

/** The first thing that keeps a template from being saved; empty when there is none. */
export function problemOf(draft: TemplateDraft): string {
  if (!draft.name) return 'Name is required'
  if (!draft.categoryIds.length) return 'At least one category must be selected'
  if (Number(draft.franchiseGroupId) <= 0) return 'Franchise Group ID is required'
  return syncOptions.some(({ field }) => draft[field]) ? '' : 'Select at least one sync option'
}

/** Every category before its children, named by its whole path. */
export function categoryChoices(nodes: TemplateCategoryNode[], above = ''): { title: string; value: string }[] {
  return nodes.flatMap(({ categoryId, name, children }) => [
    { title: above + name, value: String(categoryId) },
    ...categoryChoices(children ?? [], `${above}${name} / `),
  ])
}

export function categoryNames({ categories, categoryIds }: Partial<StockTemplateRecord>): string[] {
  return categories?.length ? categories.map(({ name }) => name) : (categoryIds ?? []).map((id) => `Category #${id}`)
}

export const shortTemplateId = (id: string) => (id.length > 12 ? `${id.slice(0, 8)}...${id.slice(-4)}` : id)

/** "Jan 05, 2025, 09:07 AM". What is no date stays as it came. */
export function templateTime(text: string | null | undefined, { withSeconds = false } = {}): string {
  const digits = '2-digit'
  const second = withSeconds ? digits : undefined
  const parts = { month: 'short', day: digits, year: 'numeric', hour: digits, minute: digits, second } as const
  return readDate(text)?.toLocaleString('en-US', parts) ?? text ?? ''
}
