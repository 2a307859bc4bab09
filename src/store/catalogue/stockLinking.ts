import { actingUser, storeDB } from '@/core/storage/currentSession'
import { tellInPlace } from '@/core/failures/errorHandler'
import { isRecord } from '@/core/values/shapes'
import { toNumber } from '@/core/values/numbers'
import {
  backOffice,
  del,
  findRecord,
  get,
  getList,
  onlineSales,
  post,
  put,
  type ServerReplyEnvelope,
} from '@/core/requests/http'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { isRefused } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { defineModule } from '@/store/registry'
import type { ItemCode, StockItemRecord } from './stockItem'
import type { Context } from '@/store/store'

export interface RecipeIngredientLink {
  /** Code of the ingredient. */
  linkedProduct: ItemCode
  /** How many of the made item one batch yields. */
  MainProductQty: number
  /** How much of the ingredient one batch takes, in the ingredient's own unit. */
  LinkedProductQty: number
}

/** An ingredient as the services list it. */
export interface RecipeIngredient {
  /** Code of the ingredient. */
  linkTo: ItemCode
  linkToName: string
  linkQty: number
  /** Cost of that quantity. */
  linkCost: number
  /** The recipe's yield: the same in every row. */
  mainQty: number
}

export interface BulkRecipeEdit {
  recipes: { mainPlu: ItemCode; madeQty: number; ingredients: RecipeIngredientLink[] }[]
  /** The given ingredients take the place of each recipe's, or join them. */
  mode: 'REPLACE' | 'APPEND'
}

/** A recipe in the list of all. */
export interface RecipeListRow {
  /** Code of the made item. */
  PLU: ItemCode
  Description: string
  ingredientCount: number
  totalCost: number
  lastModified: string | null
}

/** How a change of many recipes went: the services skip those that they can't change. */
export interface BulkRecipeResult {
  totalProcessed?: number
  totalSucceeded?: number
  totalFailed?: number
  succeeded?: { mainPlu: ItemCode; ingredientCount: number; totalCost: number }[]
  failed?: { mainPlu: ItemCode; reason: string }[]
}

export interface BulkIngredientRemoval {
  deleted?: number
  notFound?: { mainPlu: ItemCode; linkedProduct: ItemCode }[]
  failed?: { mainPlu: ItemCode; linkedProduct: ItemCode; reason: string }[]
}

export interface BulkRecipeRemoval {
  deletedRecipes?: number
  linesRemoved?: number
}

/** Singles in a case. */
export interface CaseLinkRequest {
  child: ItemCode
  quantity: number
}

export interface CaseLink extends CaseLinkRequest {
  description?: string
  parent?: ItemCode
}

export interface ProductionRequest {
  PLU: ItemCode
  User: string
  ProducedQTy: number
}

/** What items are made of: recipes, cases, and making a quantity of a recipe's item. */
export const stockLinkingModule = defineModule({
  state: () => ({}),

  actions: {
    async getIngredients(_: Context<object>, plu: ItemCode): Promise<RecipeIngredient[]> {
      return getList(onlineSales`stock/recipe/${await storeDB()}/${plu}`)
    },
    async addInstructionToRecipe(
      _: Context<object>,
      { main, payload }: { main: ItemCode; payload: RecipeIngredientLink },
    ): Promise<RecipeIngredient[]> {
      return post(onlineSales`stock/recipe/${await storeDB()}/${main}`, payload)
    },
    async deleteInstructionFromRecipe(
      _: Context<object>,
      { main, link }: { main: ItemCode; link: ItemCode },
    ): Promise<RecipeIngredient[]> {
      return del(onlineSales`stock/recipe/${await storeDB()}/${main}/${link}`)
    },
    async getRecipesList(_: Context<object>): Promise<RecipeListRow[]> {
      const address = onlineSales`stock/recipe/${await storeDB()}/list`
      const reply = await get(address, { expect: 'listOrRecord', orEmpty: true })
      const inside = isRecord(reply) ? [reply.recipes, reply.data].find(Array.isArray) : reply
      return Array.isArray(inside) ? inside.map(recipeRow) : []
    },
    async bulkReplaceIngredients(_: Context<object>, { recipes, mode }: BulkRecipeEdit): Promise<BulkRecipeResult> {
      return put(onlineSales`stock/recipe/${await storeDB()}/bulk`, { recipes, mode })
    },
    async bulkRemoveIngredient(
      _: Context<object>,
      { links }: { links: { mainPlu: ItemCode; linkedProduct: ItemCode }[] },
    ): Promise<BulkIngredientRemoval> {
      return del(onlineSales`stock/recipe/${await storeDB()}/bulk`, { body: { links } })
    },
    async bulkDeleteRecipes(_: Context<object>, { mainPlus }: { mainPlus: ItemCode[] }): Promise<BulkRecipeRemoval> {
      return del(onlineSales`stock/recipe/${await storeDB()}/recipes`, { body: { mainPlus } })
    },

    /** `success` says whether the item is a case that holds another. */
    async getCaseLink(_: Context<object>, plu: ItemCode): Promise<Partial<ServerReplyEnvelope<CaseLink>>> {
      const address = onlineSales`stock/cases/${await storeDB()}/${plu}`
      return (await findRecord<ServerReplyEnvelope<CaseLink>>(address, { ownSuccess: true })) ?? {}
    },
    /** The cases that hold this single item. */
    async getCaseHeirachyByItem(_: Context<object>, plu: ItemCode): Promise<CaseLink[]> {
      return getList(onlineSales`stock/cases/${await storeDB()}/getCaseLinkByItem`, { query: { plu }, orEmpty: true })
    },
    async linkItemsByCase(
      { dispatch }: Context<object>,
      { parent, payload }: { parent: ItemCode; payload: CaseLinkRequest },
    ): Promise<void> {
      const link = async () => {
        const address = onlineSales`stock/cases/${await storeDB()}/${parent}`
        const { success, message } =
          (await post<Partial<ServerReplyEnvelope> | null>(address, payload, { ownSuccess: true })) ?? {}
        if (isRefused(success))
          throw new Error(
            message?.trim() || 'The item could not be linked to the case. Check both items and try again.',
          )
      }
      const recalculate = async () => {
        // A new case often has no cost yet, which would set that of the single item to 0.
        const { InclCost } = await dispatch('requireItem', parent)
        if (toNumber(InclCost) > 0) await dispatch('recalculateItemCost', payload.child)
      }
      await link()
      await recalculate().catch((error: unknown) =>
        showWarning(`The items were linked, but the cost was not recalculated. ${tellInPlace(error)}`),
      )
    },
    async deleteCaseLink(_: Context<object>, plu: ItemCode): Promise<void> {
      await del(onlineSales`stock/cases/${await storeDB()}/${plu}`)
    },
    async recalculateItemCost(_: Context<object>, plu: ItemCode): Promise<void> {
      await put(onlineSales`stock/${await storeDB()}/recalculateItemCost`, undefined, { query: { plu } })
    },

    /** Asks how many to make, and makes them. False when nothing was made. */
    async produceStockItemDialog(
      { dispatch }: Context<object>,
      item: Pick<StockItemRecord, 'PLU' | 'Description' | 'QTY'>,
    ): Promise<boolean> {
      const { askProduction } = await import('./quantityQuestions')
      const { confirmed, values } = await askProduction(
        item,
        () => dispatch('requireItem', item.PLU),
        async (quantity) =>
          dispatch('produceStockItem', { PLU: item.PLU, User: await actingUser(), ProducedQTy: quantity }),
      )
      if (confirmed) showSuccess(phrase`${values.quantity} Of ${item.Description} Produced`)
      return confirmed
    },
    async produceStockItem({ commit }: Context<object>, production: ProductionRequest): Promise<void> {
      await post(backOffice`stockUtils/${await storeDB()}/Manufacture`, production, {
        books: `Production of ${production.PLU}`,
      })
      commit('clearStock')
    },
  },
})

/** Older and newer services spell the fields in several ways. */
function recipeRow(entry: unknown): RecipeListRow {
  const row = isRecord(entry) ? entry : {}
  return {
    PLU: (row.PLU ?? row.plu ?? row.Plu ?? '') as ItemCode,
    Description: String(row.Description ?? row.description ?? ''),
    ingredientCount: toNumber(row.ingredientCount ?? row.ingredientsCount ?? row.ingredient_count),
    totalCost: toNumber(row.totalCost ?? row.total_cost),
    lastModified: (row.lastModified ?? row.last_modified ?? row.LastModified ?? null) as string | null,
  }
}
