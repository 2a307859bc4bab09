/*
 * Gives a head office its calls for stock templates, their runs and the quick linking of items to
 * branches, together with the shapes of what is sent and received. Each call builds an address,
 * starts one request and hands the promise to `answered`, which passes the reply through or
 * rejects with a `TemplateServiceError`. Nothing is kept between calls, so a caller holds on to
 * the template and run ids itself and passes them in again.
 */
import { normalizeError, type NormalizedError } from '@/core/failures/classify'
import { del, findRecord, franchise, get, getList, post, postForList, put } from '@/core/requests/http'

/** A head-office template: the categories of the main store's stock, and which of their data go to the branches. */
export interface StockTemplateRecord {
  templateId: string
  name: string
  description: string
  franchiseGroupId: number
  categoryIds: (string | number)[]
  categories?: { id: number; name: string }[]
  syncItemSettings: boolean
  syncCaseSettings: boolean
  syncCooking: boolean
  syncRecipes: boolean
  syncPrices: boolean
  syncTaxRates: boolean
  autoSync: boolean
  isActive: boolean
  targetStoreCount?: number
  lastRunAt?: string | null
  createdAt?: string | null
  updatedAt?: string | null
}

/**
 * Sent alike by `apply` and `previewApply`. The three switches are required, so a caller has to
 * decide on each of them, while a missing `storeIds` widens the run to every target store.
 */
export interface TemplateApplyRequest {
  /** Preview only: no store changes. */
  dryRun: boolean
  includePrices: boolean
  includeTaxRates: boolean
  /** Left out for every target store. */
  storeIds?: (string | number)[]
}

export interface TemplateStoreResult {
  /**
   * Ids come as text or as numbers. Bring both sides to one type before comparing them, since `7
   * === '7'` is false.
   */
  storeId: string | number
  status: string
  createdItems?: number
  updatedItems?: number
  skippedCounts?: number
  priceWrites?: number
  taxWrites?: number
  warnings?: string | null
  errorMessage?: string | null
}

/**
 * Both `runId` and `id` are optional, so code that goes on to `getRun`, `cancelRun` or `retryRun`
 * has to look for the id under either name.
 */
export interface TemplateRunRecord {
  runId?: string
  /** Some replies name the run this way. */
  id?: string
  templateId?: string
  /** "RUNNING" can be cancelled. */
  status: string
  startedAt?: string
  endedAt?: string | null
  createdItems?: number
  updatedItems?: number
  createdCategories?: number
  updatedCategories?: number
  cookingUpserts?: number
  recipeUpserts?: number
  dependencyItemsAdded?: number
  results?: TemplateStoreResult[]
}

export interface FranchiseBranchRow {
  storeId: string | number
  storeName: string
  storeDB?: string
  isMainStore: boolean
}

export interface FranchiseGroupRow {
  id: number
  franchise_group_name: string
}

/**
 * A tree: each child is a node of the same shape, so code that needs every category has to descend
 * through `children` and take a missing list as the end of a branch.
 */
export interface TemplateCategoryNode {
  categoryId: number | string
  name: string
  children?: TemplateCategoryNode[]
}

export interface MainStoreItemRow {
  itemId?: string
  plu: string
  description: string
  department: string
  subDepartment?: string
  price?: number
}

export interface MainStoreItemFilters {
  page?: number
  pageSize?: number
  search?: string
  categoryMain?: string
  categorySub?: string
  categorySub2?: string
}

export interface LinkBranchRecord {
  storeId: string | number
  storeName: string
  /** The branch holds linked items already. */
  isLinked: boolean
  isMain: boolean
}

/**
 * Object keys are text in JavaScript, so the entry of store 12 is found under '12', whether it is
 * looked up with the number or the string. A store without an entry reads as undefined, not as
 * false.
 */
export interface ItemLinkStatusRow {
  itemId?: string
  itemPlu?: string
  /** By store id. */
  linkedStores: Record<string, boolean>
}

/** How an item belongs to a case: it is one, or lies in one. */
export interface CaseLinkRow {
  itemPlu: string
  /**
   * The union with `string` accepts any text, so the compiler reports neither a misspelt kind nor
   * a kind that a branch forgets to handle.
   */
  itemType: 'OfCase' | 'CaseItem' | string
  childPlu?: string
  childDescription?: string
  caseQty?: number
  parentPlu?: string
  parentDescription?: string
}

export interface QuickLinkRequest {
  itemIds: string[]
  storeIds: (string | number)[]
  /** By item code. */
  caseLinks?: Record<string, CaseLinkRow> | null
}

export interface ItemGroupRecord {
  groupId: string | number
  name: string
  itemCount?: number
  itemIds?: string[]
}

/**
 * Both fields are optional, so a reader has to allow for a page without `items` or without a
 * `total`.
 */
export interface MainStoreItemPage {
  items?: MainStoreItemRow[]
  total?: number
}

/**
 * The two aliases stand for the same type. The compiler therefore doesn't notice a customer and a
 * template passed in the wrong order; the head-office customer goes first throughout.
 */
type CustomerID = string | number
type ID = string | number

/**
 * Stock templates and quick links of a head office. Every call names the head-office customer first, answers the
 * service's reply, and turns each failure into a `TemplateServiceError`. Nothing is shown here.
 */
export const franchiseTemplatesApi = {
  listTemplates: (customer: CustomerID) =>
    answered(getList<StockTemplateRecord>(franchise`franchises/${customer}/templates`, { orEmpty: true })),
  getTemplate: (customer: CustomerID, template: ID) =>
    answered(findRecord<StockTemplateRecord>(franchise`franchises/${customer}/templates/${template}`)),
  createTemplate: (customer: CustomerID, template: Partial<StockTemplateRecord>) =>
    answered(
      post<StockTemplateRecord>(franchise`franchises/${customer}/templates`, template, {
        books: `New template ${template.name}`,
      }),
    ),
  // Sends just the fields in `changes`, under the template's own address; the id is taken from the
  // argument and not from the changes.
  updateTemplate: (customer: CustomerID, template: ID, changes: Partial<StockTemplateRecord>) =>
    answered(put<StockTemplateRecord>(franchise`franchises/${customer}/templates/${template}`, changes)),
  deleteTemplate: (customer: CustomerID, template: ID) =>
    answered(del(franchise`franchises/${customer}/templates/${template}`)),
  // `Boolean` makes sure that a real true or false is sent: a missing value goes out as false,
  // where undefined would drop out of a JSON body altogether.
  setTemplateStatus: (customer: CustomerID, template: ID, isActive: boolean) =>
    answered(
      put<StockTemplateRecord>(franchise`franchises/${customer}/templates/${template}/status`, {
        isActive: Boolean(isActive),
      }),
    ),
  setAutoSync: (customer: CustomerID, template: ID, autoSync: boolean) =>
    answered(put<StockTemplateRecord>(franchise`franchises/${customer}/templates/${template}/auto-sync`, { autoSync })),

  apply: (customer: CustomerID, template: ID, request: TemplateApplyRequest) =>
    answered(post<TemplateRunRecord>(franchise`franchises/${customer}/templates/${template}/apply`, request)),
  // Takes the same request as `apply` but has an address of its own. It is a POST that is marked
  // as a read, as is `checkEligibility`, because it only asks and the question travels in the
  // body.
  previewApply: (customer: CustomerID, template: ID, request: TemplateApplyRequest) =>
    answered(post(franchise`franchises/${customer}/templates/${template}/apply/preview`, request, { as: 'read' })),
  listRuns: (customer: CustomerID, template: ID, query: object = {}) =>
    answered(
      getList<TemplateRunRecord>(franchise`franchises/${customer}/templates/${template}/runs`, {
        query,
        orEmpty: true,
      }),
    ),
  getRun: (customer: CustomerID, template: ID, run: ID) =>
    answered(findRecord<TemplateRunRecord>(franchise`franchises/${customer}/templates/${template}/runs/${run}`)),
  cancelRun: (customer: CustomerID, template: ID, run: ID) =>
    answered(post(franchise`franchises/${customer}/templates/${template}/runs/${run}/cancel`)),
  retryRun: (customer: CustomerID, template: ID, run: ID) =>
    answered(post(franchise`franchises/${customer}/templates/${template}/runs/${run}/retry`)),
  checkEligibility: (customer: CustomerID, template: ID, storeIds: ID[]) =>
    answered(post(franchise`franchises/${customer}/templates/${template}/eligibility`, { storeIds }, { as: 'read' })),

  listFranchiseStores: (customer: CustomerID) =>
    answered(getList<FranchiseBranchRow>(franchise`franchises/${customer}/stores`, { orEmpty: true })),
  // The empty object as default lets callers leave the options out; without it, taking `flat` from
  // undefined would throw.
  listCategories: (customer: CustomerID, { flat = false } = {}) =>
    answered(
      getList<TemplateCategoryNode>(franchise`franchises/${customer}/categories`, { query: { flat }, orEmpty: true }),
    ),
  listFranchiseGroups: (customer: CustomerID) =>
    answered(getList<FranchiseGroupRow>(franchise`franchises/main-customers/${customer}/groups`, { orEmpty: true })),

  // Fills in whatever the caller leaves out and sends only the six known filters. `{ page: 3,
  // search: 'milk' }` becomes page 3 of 50 items each, searching for milk, with the three
  // categories as empty strings. The defaults replace undefined alone, so a null is passed on as
  // it is.
  getMainStoreItems: (customer: CustomerID, filters: MainStoreItemFilters = {}) => {
    const { page = 1, pageSize = 50, search = '', categoryMain = '', categorySub = '', categorySub2 = '' } = filters
    const query = { page, pageSize, search, categoryMain, categorySub, categorySub2 }
    return answered(findRecord<MainStoreItemPage>(franchise`franchises/${customer}/quick-link/items`, { query }))
  },
  getItemLinkStatus: (customer: CustomerID, itemIds: string[]) =>
    answered(
      postForList<ItemLinkStatusRow>(
        franchise`franchises/${customer}/quick-link/status`,
        { itemIds },
        { orEmpty: true },
      ),
    ),
  // Without case links the body carries an explicit null, since an undefined field would be
  // missing from the JSON.
  linkItemsToBranches: (customer: CustomerID, { itemIds, storeIds, caseLinks = null }: QuickLinkRequest) =>
    answered(post(franchise`franchises/${customer}/quick-link/link`, { itemIds, storeIds, caseLinks })),
  /** The item codes go as query values: a GET's body never arrives. */
  getCaseLinksFromStore: (customer: CustomerID, query: { sourceStoreDb: string; itemPlaus: string[] }) =>
    answered(getList<CaseLinkRow>(franchise`franchises/${customer}/quick-link/case-links`, { query, orEmpty: true })),
  listBranchesForLinking: (customer: CustomerID) =>
    answered(getList<LinkBranchRecord>(franchise`franchises/${customer}/quick-link/branches`, { orEmpty: true })),
  saveItemGroup: (customer: CustomerID, { name, itemIds }: { name: string; itemIds: string[] }) =>
    answered(
      post<ItemGroupRecord>(
        franchise`franchises/${customer}/quick-link/groups`,
        { name, itemIds },
        { books: `New item group ${name}` },
      ),
    ),
  listItemGroups: (customer: CustomerID) =>
    answered(getList<ItemGroupRecord>(franchise`franchises/${customer}/quick-link/groups`, { orEmpty: true })),
  deleteItemGroup: (customer: CustomerID, group: ID) =>
    answered(del(franchise`franchises/${customer}/quick-link/groups/${group}`)),
}

/** Settings of one store, by its database. */
export const franchiseSettingsApi = {
  getSystemSettings: (storeDB: string) => answered(get(franchise`systemsetting/${storeDB}`)),
  /** Makes the store the franchise's main store. */
  enableFranchiseUpdating: (storeDB: string) =>
    answered(put(franchise`systemsetting/${storeDB}/enableFranchiseUpdating`)),
}

/**
 * The one kind of failure that callers of both APIs here have to handle when a request is
 * rejected. The message is already worded for the user; `status` and `details` are there for code
 * that must tell one refusal from another.
 */
export class TemplateServiceError extends Error {
  /** 0 when no reply came. */
  readonly status: number
  /** The reply's body. */
  readonly details: unknown
  /** Marks the failure as classified: whoever calls tells it, and nobody else does again. */
  readonly normalizedError: NormalizedError

  /**
   * Classifying comes before `super` because the error's message is taken from the result; this is
   * allowed as long as `this` isn't touched. A thrown value without a `response`, even null, gives
   * status 0 and undefined details. A 404 with a body gives 404 and that body.
   */
  constructor(failure: unknown) {
    const normalized = normalizeError(failure)
    super(normalized.userMessage)
    const response = (failure as { response?: { status?: number; data?: unknown } } | null)?.response
    this.status = response?.status ?? 0
    this.details = response?.data
    this.normalizedError = normalized
  }
}

/**
 * Receives a request that is already under way and changes only how it fails.
 */
async function answered<Reply>(request: Promise<Reply>): Promise<Reply> {
  try {
    // The `await` matters: if the bare promise were returned, its rejection would pass by the
    // `catch` and reach the caller unwrapped.
    return await request
  } catch (failure) {
    throw new TemplateServiceError(failure)
  }
}
