/*
 * Answers the franchise routes by which a main store hands stock items on to its branches, in bulk
 * through templates or singly through quick links. A template's categories pick items in the main
 * store and its group picks the branches; apply then copies the items and records a run. The
 * copying is done before the request returns, and the run merely shows RUNNING until a later read
 * passes it through finished. Both ways write through copyItem. Templates, runs and item groups
 * lie in tables of the default store, so all stores share them.
 */
import { addDays, addSeconds } from 'date-fns'
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { StockItem } from '../catalogue/catalogue.data.ts'
import { now } from '../world/figures.ts'
import type { StoreData, World } from '../world/world.ts'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import { categoriesOf, type Category } from '../catalogue/stockCategories.ts'
import { groupsOf, membersOf } from './storeGroups.ts'

/**
 * The index signature takes in the sync options. Category ids may be text or numbers, so compare
 * them through String.
 */
interface Template {
  templateId: string
  name: string
  description: string
  franchiseGroupId: number
  categoryIds: (string | number)[]
  isActive: boolean
  autoSync: boolean
  lastRunAt: string | null
  createdAt: string
  updatedAt: string
  [option: string]: unknown
}

interface Run {
  runId: string
  templateId: string
  status: string
  startedAt: string
  endedAt: string | null
  results: object[]
  [count: string]: unknown
}

interface ItemGroup {
  groupId: number
  name: string
  itemIds: string[]
}

/** Seconds that a run takes. */
const runTime = 4

/** Head-office templates of stock data with their runs, and quick links of single items. */
export function templateServices({ franchise, world }: Demo): void {
  franchise.get('franchises/main-customers/:customer/groups', () =>
    groupsOf(world).rows.map(({ id, franchise_group_name }) => ({ id, franchise_group_name })),
  )
  franchise.get('franchises/:customer/stores', () =>
    world.storeInfos.map(({ CustomerID, StoreName, StoreDB, mainBranch }) => ({
      storeId: CustomerID,
      storeName: StoreName,
      storeDB: StoreDB,
      isMainStore: mainBranch,
    })),
  )
  // Infos are compared by identity, so one store gets the mark and the others lose it. mainStore
  // and branches read mainBranch on each call, so later copies come from this store.
  franchise.put('systemsetting/:db/enableFranchiseUpdating', ({ store }) => {
    for (const info of world.storeInfos) info.mainBranch = info === store.info
    return { success: true }
  })
  franchise.get('franchises/:customer/categories', ({ query }) => {
    const categories = categoriesOf(mainStore(world)).rows
    return query.flat === 'true'
      ? categories.map((category) => ({ categoryId: category.id, name: levels(category).join(' / ') }))
      : tree(categories)
  })

  franchise.get('franchises/:customer/templates', () =>
    templatesOf(world).rows.map((template) => shownTemplate(world, template)),
  )
  franchise.get('franchises/:customer/templates/:id', ({ params }) => shownTemplate(world, templateOf(params.id)))
  // The defaults come before the body, which may override them; the id and both dates come after
  // it and can't be set from outside. The body must bring categoryIds, because shownTemplate maps
  // over them.
  franchise.post('franchises/:customer/templates', ({ body }) => {
    const createdAt = now()
    const templateId = `tpl-${crypto.randomUUID()}`
    return shownTemplate(
      world,
      templatesOf(world).add({ isActive: true, lastRunAt: null, ...body, templateId, createdAt, updatedAt: createdAt }),
    )
  })
  // One handler serves all three paths: fields that are sent replace the stored ones and the
  // others stay, so { isActive: false } only switches the template off.
  for (const path of ['', '/status', '/auto-sync']) {
    franchise.put(`franchises/:customer/templates/:id${path}`, ({ params, body }) =>
      shownTemplate(world, Object.assign(templateOf(params.id), body, { updatedAt: now() })),
    )
  }
  franchise.delete('franchises/:customer/templates/:id', ({ params }) => {
    templatesOf(world).remove(templateOf(params.id).templateId)
    return { success: true }
  })

  franchise.post('franchises/:customer/templates/:id/apply', ({ params, body }) =>
    apply(world, templateOf(params.id), body),
  )
  // dryRun follows the body, so a body can't turn the preview into a real copy.
  franchise.post('franchises/:customer/templates/:id/apply/preview', ({ params, body }) =>
    apply(world, templateOf(params.id), { ...body, dryRun: true }),
  )
  franchise.post('franchises/:customer/templates/:id/eligibility', ({ body }) =>
    body.storeIds.map((storeId: string | number) => ({ storeId, eligible: true })),
  )
  // finished comes first, so that a run whose time is over is listed as ended. map makes a new
  // array, so the sort leaves the table's order alone.
  franchise.get('franchises/:customer/templates/:id/runs', ({ params }) =>
    runsOf(world)
      .where({ templateId: params.id })
      .map(finished)
      .sort((one, other) => other.startedAt.localeCompare(one.startedAt)),
  )
  franchise.get('franchises/:customer/templates/:id/runs/:run', ({ params }) => finished(runOf(params.run)))
  franchise.post('franchises/:customer/templates/:id/runs/:run/retry', ({ params }) =>
    apply(world, templateOf(params.id), { dryRun: false, includePrices: false }),
  )
  franchise.post('franchises/:customer/templates/:id/runs/:run/cancel', ({ params }) => {
    // Without finished, a run whose time is over could still be cancelled. Cancelling changes only
    // the record, since apply had copied the items before it stored the run.
    const run = finished(runOf(params.run))
    if (run.status !== 'RUNNING') throw refuse(409, 'This run has ended already')
    return Object.assign(run, { status: 'CANCELLED', endedAt: now() })
  })

  franchise.get('franchises/:customer/quick-link/items', ({ query }) => {
    const { stock } = mainStore(world)
    const found = stock
      .search(query.search ?? '', ['PLU', 'Description'])
      .filter(
        (item) =>
          !item.archived &&
          (!query.categoryMain || item.Department === query.categoryMain) &&
          (!query.categorySub || item.SubDep === query.categorySub) &&
          (!query.categorySub2 || item.Subdep2 === query.categorySub2),
      )
    // Pages count from 1: page 2 of size 20 gives positions 20 to 39. Both values must be sent,
    // since a missing one makes the bounds NaN and the page empty.
    const size = Number(query.pageSize)
    const first = (Number(query.page) - 1) * size
    const items = found.slice(first, first + size).map((item) => ({
      itemId: item.PLU,
      plu: item.PLU,
      description: item.Description,
      department: item.Department,
      subDepartment: item.SubDep,
      price: item.SellingIncl,
    }))
    return { items, total: found.length }
  })
  franchise.post('franchises/:customer/quick-link/status', ({ body }) =>
    body.itemIds.map((itemId: string) => ({
      itemId,
      linkedStores: Object.fromEntries(
        branches(world).map(({ info, stock }) => [info.StoreDB, isLinked(stock.find(itemId))]),
      ),
    })),
  )
  franchise.post('franchises/:customer/quick-link/link', ({ body }) => {
    // copyItem adds the item where a store lacks it. A stored linkedToMain overrides the
    // every-third rule, because isLinked asks for it first.
    for (const db of body.storeIds)
      for (const plu of body.itemIds)
        Object.assign(copyItem(mainStore(world), world.storeOf(String(db)), plu), { linkedToMain: true })
    return { success: true }
  })
  franchise.get('franchises/:customer/quick-link/case-links', ({ query, queryList }) => {
    const { rows } = world.storeOf(query.sourceStoreDb).stock
    // Every other item is a case of the one behind it.
    return queryList('itemPlaus').flatMap((itemPlu): object[] => {
      // Pairs go by position: row 5 is the CaseItem of row 4, and row 4 answers OfCase with row 5
      // as its child. An unknown PLU, or a last row without a partner, adds nothing.
      const index = rows.findIndex(({ PLU }) => PLU === itemPlu)
      const other = rows[index % 2 ? index - 1 : index + 1]
      if (index < 0 || !other) return []
      return index % 2
        ? [{ itemPlu, itemType: 'CaseItem', parentPlu: other.PLU, parentDescription: other.Description }]
        : [{ itemPlu, itemType: 'OfCase', childPlu: other.PLU, childDescription: other.Description, caseQty: 12 }]
    })
  })
  franchise.get('franchises/:customer/quick-link/branches', () =>
    [...world.stores.values()].map(({ info, stock }) => ({
      storeId: info.StoreDB,
      storeName: info.StoreName,
      isMain: info.mainBranch,
      isLinked: stock.rows.some(isLinked),
    })),
  )
  franchise.get('franchises/:customer/quick-link/groups', () =>
    itemGroupsOf(world).rows.map(({ groupId, name, itemIds }) => ({
      groupId,
      name,
      itemIds,
      itemCount: itemIds.length,
    })),
  )
  franchise.post('franchises/:customer/quick-link/groups', ({ body }) => ({
    ...itemGroupsOf(world).add(body),
    itemCount: body.itemIds.length,
  }))
  franchise.delete('franchises/:customer/quick-link/groups/:id', ({ params }) => ({
    success: Boolean(itemGroupsOf(world).remove(params.id)),
  }))

  function templateOf(id: unknown): Template {
    const template = templatesOf(world).find(id)
    if (!template) throw refuse(404, 'This template was deleted')
    return template
  }
  function runOf(id: unknown): Run {
    const run = runsOf(world).find(id)
    if (!run) throw refuse(404, 'There is no such run')
    return run
  }
}

/**
 * When no store bears the mark, the default store stands in, so callers needn't handle a missing
 * main store.
 */
const mainStore = (world: World) =>
  [...world.stores.values()].find(({ info }) => info.mainBranch) ?? world.storeOf(undefined)
const branches = (world: World) => [...world.stores.values()].filter(({ info }) => !info.mainBranch)
/** Every third item was linked before. */
const isLinked = (item?: StockItem) => Boolean(item && (item.linkedToMain ?? Number(item.PLU) % 3 === 0))
/**
 * Dropping empty names makes the length the depth: MainCatName alone gives 1, with SubCatName it
 * is 2. tree relies on this.
 */
const levels = ({ MainCatName, SubCatName, SubCatName2 }: Category) =>
  [MainCatName, SubCatName, SubCatName2].filter(Boolean)

/**
 * Takes the categories exactly one level below the path, then repeats this for each. With above =
 * ['Food'], "Food / Bread" is taken, while "Food / Bread / Rolls" waits for the call with ['Food',
 * 'Bread']. It ends because the path grows each time and levels gives three names at most.
 */
function tree(categories: Category[], above: string[] = []): object[] {
  return categories
    .filter(
      (category) =>
        levels(category).length === above.length + 1 && above.every((name, index) => levels(category)[index] === name),
    )
    .map((category) => ({
      categoryId: category.id,
      name: levels(category).at(-1),
      children: tree(categories, levels(category)),
    }))
}

/**
 * Names and the store count are worked out for each reply, so they follow changes to categories
 * and groups. An id that the main store doesn't know, say 5, shows as "Category 5".
 */
function shownTemplate(world: World, template: Template) {
  const names = new Map(
    categoriesOf(mainStore(world)).rows.map((category) => [String(category.id), levels(category).join(' / ')]),
  )
  const categories = template.categoryIds.map((id) => ({
    id: Number(id),
    name: names.get(String(id)) ?? `Category ${id}`,
  }))
  return { ...template, categories, targetStoreCount: targetsOf(world, template).length }
}

/** The branches in the template's group. */
function targetsOf(world: World, { franchiseGroupId }: Template): StoreData[] {
  const members = membersOf(world).where({ group_id: franchiseGroupId })
  return branches(world).filter(({ info }) => members.some(({ store_id }) => store_id === info.CustomerID))
}

/** Copies the items of the template's categories to the branches, unless it only previews that. */
function apply(
  world: World,
  template: Template,
  { dryRun, includePrices, storeIds }: { dryRun: boolean; includePrices: boolean; storeIds?: (string | number)[] },
): Run {
  const main = mainStore(world)
  const wanted = categoriesOf(main).rows.filter(({ id }) =>
    template.categoryIds.some((chosen) => String(chosen) === String(id)),
  )
  // A category matches by its own levels only: "Food" takes the whole department, "Food / Bread"
  // just the items whose SubDep is Bread too. An item that fits two categories is taken once.
  const items = main.stock.rows.filter((item) =>
    wanted.some((category) =>
      levels(category).every((name, level) => [item.Department, item.SubDep, item.Subdep2][level] === name),
    ),
  )
  // Given storeIds replace the group and may name a branch by id, CustomerID or StoreDB. An empty
  // list still counts as given and yields no targets.
  const targets = storeIds
    ? branches(world).filter(({ info }) =>
        storeIds.some((id) => [info.id, info.CustomerID, info.StoreDB].map(String).includes(String(id))),
      )
    : targetsOf(world, template)
  const results = targets.map((branch) => {
    // Must be counted before the copying, after which every item would be found. With 10 items, 7
    // of them in the branch, this gives 3 created and 7 updated.
    const createdItems = items.filter(({ PLU }) => !branch.stock.find(PLU)).length
    // A new item brings the main store's price, as copyItem takes the whole item. One already
    // there gets the description, and the price just when includePrices is set, since
    // Object.assign passes over false.
    if (!dryRun)
      for (const { PLU, Description, SellingIncl } of items)
        Object.assign(copyItem(main, branch, PLU), { Description }, includePrices && { SellingIncl })
    return {
      storeId: branch.info.CustomerID,
      status: 'SUCCESS',
      createdItems,
      updatedItems: items.length - createdItems,
      skippedCounts: 0,
      priceWrites: includePrices ? items.length : 0,
      taxWrites: 0,
    }
  })
  const total = (name: 'createdItems' | 'updatedItems') => results.reduce((sum, result) => sum + result[name], 0)
  // Fetched before lastRunAt is set: runsOf makes sample runs for templates that have a lastRunAt,
  // so a first use after that could invent a past for a template that had never run.
  const runs = runsOf(world)
  template.lastRunAt = now()
  return runs.add({
    runId: crypto.randomUUID(),
    templateId: template.templateId,
    status: 'RUNNING',
    startedAt: template.lastRunAt,
    endedAt: null,
    results,
    createdItems: total('createdItems'),
    updatedItems: total('updatedItems'),
  })
}

/** A run ends by itself once its time is over, unless it is stuck. */
function finished(run: Run): Run {
  // A run started at 10:00:00 gets 10:00:04 as its end, even if it is first read an hour later.
  // The change is written into the run, so later calls return it as it is.
  const end = toDateTimeText(addSeconds(new Date(run.startedAt.replace(' ', 'T')), runTime))
  return run.status === 'RUNNING' && !run.isStuck && end <= now()
    ? Object.assign(run, { status: 'SUCCESS', endedAt: end })
    : run
}

function copyItem(from: StoreData, to: StoreData, plu: string): StockItem {
  const item = from.stock.find(plu)
  if (!item) throw refuse(404, `The main store has no item ${plu}`)
  // An item already there keeps its own quantity. A new one starts at zero, because the main
  // store's stock isn't in the branch.
  return to.stock.find(plu) ?? to.stock.add({ ...item, QTY: 0 })
}

const templatesOf = (world: World) =>
  world.storeOf(undefined).table<Template>(
    'stockTemplates',
    () => {
      const daysAgo = (days: number) => toDateTimeText(addDays(new Date(), -days))
      // Spread before a template's own options, so that syncPrices: true further down overrides
      // the false here.
      const options = {
        syncItemSettings: true,
        syncCaseSettings: false,
        syncCooking: false,
        syncRecipes: false,
        syncPrices: false,
        syncTaxRates: false,
      }
      return [
        {
          templateId: 'tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90',
          name: 'Groceries price list',
          description: 'Weekly shelf prices from head office',
          franchiseGroupId: 1,
          categoryIds: [1, 2],
          ...options,
          syncPrices: true,
          isActive: true,
          autoSync: true,
          lastRunAt: daysAgo(2),
          createdAt: daysAgo(80),
          updatedAt: daysAgo(9),
        },
        {
          templateId: 'tpl-92b7d3e1-0c44-4f0b-8a6d-3e2f1d0c9b8a',
          name: 'Bakery recipes',
          description: 'Recipes and preparation options',
          franchiseGroupId: 1,
          categoryIds: [20],
          ...options,
          syncRecipes: true,
          syncCooking: true,
          isActive: true,
          autoSync: false,
          lastRunAt: daysAgo(21),
          createdAt: daysAgo(60),
          updatedAt: daysAgo(21),
        },
        {
          templateId: 'tpl-c0ffee11-2233-4455-6677-8899aabbccdd',
          name: 'Copperbelt launch',
          description: '',
          franchiseGroupId: 2,
          categoryIds: [5, 9],
          ...options,
          isActive: false,
          autoSync: false,
          lastRunAt: null,
          createdAt: daysAgo(14),
          updatedAt: daysAgo(14),
        },
      ]
    },
    'templateId',
  )

/**
 * Each template that has run gets four sample runs a week apart: SUCCESS at lastRunAt, FAILED 7
 * days before, PARTIAL_SUCCESS 14 and RUNNING 21. A template without lastRunAt gets none.
 */
const runsOf = (world: World) =>
  world.storeOf(undefined).table<Run>(
    'templateRuns',
    () =>
      templatesOf(world)
        .rows.filter(({ lastRunAt }) => lastRunAt)
        .flatMap(({ templateId, lastRunAt }, index) =>
          ['SUCCESS', 'FAILED', 'PARTIAL_SUCCESS', 'RUNNING'].map((status, past): Run => {
            const startedAt = toDateTimeText(addDays(new Date(lastRunAt!.replace(' ', 'T')), -7 * past))
            const results = branches(world).map(({ info }, branch) => {
              // In a partial success the first branch fails and the others pass, so three branches
              // give 168 updated items.
              const isGood = status === 'SUCCESS' || (status === 'PARTIAL_SUCCESS' && branch > 0)
              return {
                storeId: info.CustomerID,
                status: isGood ? 'SUCCESS' : 'FAILED',
                createdItems: 0,
                updatedItems: isGood ? 84 : 0,
                errorMessage: isGood ? null : 'The branch was offline',
              }
            })
            // The id is the table's key, so it joins status and template position with the eight
            // characters after "tpl-", as in 30c7a1e9-4f1c0a52. isStuck keeps finished from
            // turning the old RUNNING run into a success.
            return {
              runId: `${past + 3}${index}c7a1e9-${templateId.slice(4, 12)}`,
              templateId,
              status,
              startedAt,
              endedAt: status === 'RUNNING' ? null : startedAt,
              isStuck: status === 'RUNNING',
              results,
              updatedItems: results.reduce((sum, { updatedItems }) => sum + updatedItems, 0),
            }
          }),
        ),
    'runId',
  )

const itemGroupsOf = (world: World) =>
  world.storeOf(undefined).table<ItemGroup>(
    'quickLinkGroups',
    () => [
      {
        groupId: 1,
        name: 'Everyday staples',
        itemIds: mainStore(world)
          .stock.rows.slice(0, 8)
          .map(({ PLU }) => PLU),
      },
    ],
    'groupId',
  )
