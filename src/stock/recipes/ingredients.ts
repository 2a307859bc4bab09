import { currencySymbol, formatMoney, phrase, roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import type { ChosenItem } from '@/shared/itemSearch/ItemChoice.vue'
import type { RecipeIngredient, RecipeIngredientLink, RecipeListRow } from '@/store/catalogue/stockLinking'

/** Each with how many of it make a base unit. Only base units are stored. */
export const units = [
  { title: 'Unit / Litre(Ltr) / Kilogram (Kg)', value: 1 },
  { title: 'MilliLitre(ml) / Gram (g)', value: 1000 },
  { title: 'milligram (mg)', value: 1_000_000 },
]

/** Enough for a thousandth of a milligram, in kilograms. */
export const baseUnitDecimals = 9

/** An ingredient as it is typed. */
export interface IngredientEntry {
  item: ChosenItem | null
  unit: number
  quantity: number | null
}

export type Ingredient = IngredientEntry & { item: ChosenItem }

export const newEntry = (): IngredientEntry => ({ item: null, unit: 1, quantity: null })

/** How many of the item a batch makes. Only the ingredients say so: a recipe without any makes one. */
export const yieldOf = ([ingredient]: RecipeIngredient[]): number => toNumber(ingredient?.mainQty) || 1

export function linkOf(ingredient: Ingredient, madeQty: number): RecipeIngredientLink {
  return {
    linkedProduct: String(ingredient.item.PLU),
    MainProductQty: madeQty,
    LinkedProductQty: inBaseUnits(ingredient),
  }
}

/** As the services add them up: each to the cent, so that the results read the same. */
export function costOf(ingredients: Ingredient[]): number {
  const unitCost = ({ item }: Ingredient) => toNumber(item.inclCost || item.InclCost)
  return roundAmount(sumOf(ingredients, (one) => roundAmount(inBaseUnits(one) * unitCost(one))))
}

/** In the store's currency, always with two decimals. What is no figure stays as it came. */
export function costText(cost: unknown): string {
  const figure = toNumber(cost, NaN)
  if (Number.isNaN(figure)) return String(cost)
  return `${currencySymbol.value} ${roundAmount(figure).toLocaleString('en-US', { minimumFractionDigits: 2 })}`
}

/** What leaves the stock: half a bag where 500 g are typed of an item that is kept in bags of 10 kg. */
export function takenText(entry: IngredientEntry): string | undefined {
  if (!entry.item || !entry.quantity) return undefined
  return phrase`Takes ${quantityText(inBaseUnits(entry))} × ${entry.item.Description}`
}

/** Which of the recipes have one of the ingredients already, and how much of it. `stored` is what each of them takes. */
export function alreadyIn(recipes: RecipeListRow[], stored: RecipeIngredient[][], added: Ingredient[]): string[] {
  const codes = new Set(added.map(({ item }) => String(item.PLU)))
  return recipes.flatMap(({ PLU, Description }, place) =>
    stored[place]!.filter(({ linkTo }) => codes.has(String(linkTo))).map(
      ({ linkTo, linkToName, linkQty }) =>
        phrase`${Description || PLU} has ${quantityText(toNumber(linkQty))} × ${linkToName || linkTo} already.`,
    ),
  )
}

const quantityText = (quantity: number) => formatMoney(quantity, baseUnitDecimals, '.', ',', false).trim()

function inBaseUnits({ quantity, unit }: IngredientEntry): number {
  return roundAmount((quantity ?? 0) / unit, baseUnitDecimals)
}
