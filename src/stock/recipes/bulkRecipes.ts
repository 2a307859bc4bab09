import { readEach } from '@/core/requests/readEach'
import { readDate } from '@/core/values/dates'
import type { RecipeIngredient, RecipeListRow } from '@/store/catalogue/stockLinking'
import { dispatch } from '@/store/store'

export type BulkEditMode = 'REPLACE' | 'APPEND' | 'REMOVE_INGREDIENT'

const week = 7 * 24 * 60 * 60 * 1000

export const recipeFilters = {
  all: { label: 'All', keeps: () => true },
  withRecipes: { label: 'With Recipes', keeps: ({ ingredientCount }) => ingredientCount > 0 },
  modifiedRecently: {
    label: 'Modified Recently',
    keeps: (recipe) => (modifiedOn(recipe)?.getTime() ?? 0) >= Date.now() - week,
  },
} satisfies Record<string, { label: string; keeps: (recipe: RecipeListRow) => boolean }>

/** Some services write it as "Dec 20, 2026" or in milliseconds, which only the browser's own reader knows. */
export function modifiedOn({ lastModified }: RecipeListRow): Date | null {
  if (!lastModified) return null
  const date = (typeof lastModified === 'string' && readDate(lastModified)) || new Date(lastModified)
  return Number.isNaN(date.getTime()) ? null : date
}

/** What each of the recipes takes, in their order. */
export function ingredientsOf(recipes: RecipeListRow[]): Promise<RecipeIngredient[][]> {
  return readEach(recipes, ({ PLU }) => dispatch('getIngredients', PLU))
}

/** Every ingredient of these recipes once, in the order first met. */
export async function ingredientsAmong(recipes: RecipeListRow[]): Promise<{ PLU: string; Description: string }[]> {
  const names = new Map<string, string>()
  for (const { linkTo, linkToName } of (await ingredientsOf(recipes)).flat())
    names.set(String(linkTo), linkToName || String(linkTo))
  return [...names].map(([PLU, Description]) => ({ PLU, Description }))
}
