/*
 * Holds a customer's stock templates, categories, item groups and quick-link selection, and
 * carries requests for them to the template service. Actions that change stored data commit after
 * the service has answered, so a refused request leaves what is held as it was; the two switches
 * commit first and undo that on failure. A template can be held twice, in list and in byId, and
 * the mutations decide which copies change. The main store check reads the stores, lets the user
 * pick when there isn't exactly one, and keeps the result through rememberMainStore.
 */
import type { Current } from '@/core/kit/record/record'
import { afterWrite, tellInPlace } from '@/core/failures/errorHandler'
import { whileLoading } from '@/core/messages/loading'
import { showSuccess, throwErr } from '@/core/messages/messages'
import { askFor } from '@/core/dialogs/questions'
import { isSet } from '@/core/values/flags'
import { defineModule } from '@/store/registry'
import { goTo } from '@/core/navigation/router'
import {
  franchiseSettingsApi,
  franchiseTemplatesApi as api,
  TemplateServiceError,
  type CaseLinkRow,
  type FranchiseBranchRow,
  type FranchiseGroupRow,
  type ItemGroupRecord,
  type ItemLinkStatusRow,
  type LinkBranchRecord,
  type MainStoreItemFilters,
  type MainStoreItemPage,
  type MainStoreItemRow,
  type QuickLinkRequest,
  type StockTemplateRecord,
  type TemplateApplyRequest,
  type TemplateCategoryNode,
  type TemplateRunRecord,
} from './franchiseTemplates'
import type { Context } from '@/store/store'

type Change = Partial<StockTemplateRecord>

interface State {
  /** In the order in which they are shown. */
  list: StockTemplateRecord[]
  /** Templates that were fetched singly, by id. */
  byId: Record<string, StockTemplateRecord>
  loading: boolean
  /** Why the list couldn't be loaded. */
  lastError: unknown
  categories: TemplateCategoryNode[]
  categoriesLoading: boolean
  mainStoreId: string | number | null
  /**
   * Holds the store's id when the store has no name, hence the number.
   */
  mainStoreName: string | number | null
  itemGroups: ItemGroupRecord[]
  itemGroupsLoading: boolean
  selectedItems: MainStoreItemRow[]
  selectedBranches: LinkBranchRecord[]
}

/**
 * Head-office templates that copy stock data from the main store to the branches, and quick links of single items.
 * Apart from the choice of the main store, the actions just fail: their screens show that they are busy, and what failed.
 */
export const templatesModule = defineModule({
  state: (): State => ({
    list: [],
    byId: {},
    loading: false,
    lastError: null,
    categories: [],
    categoriesLoading: false,
    mainStoreId: null,
    mainStoreName: null,
    itemGroups: [],
    itemGroupsLoading: false,
    selectedItems: [],
    selectedBranches: [],
  }),

  getters: {
    templates: (state: State) => state.list,
    // Looks only in byId: a template that has come in through fetchList alone yields undefined
    // here.
    templateById:
      (state: State) =>
      (id: string): StockTemplateRecord | undefined =>
        state.byId[id],
    templatesLoading: (state: State) => state.loading,
    categories: (state: State) => state.categories,
    categoriesLoading: (state: State) => state.categoriesLoading,
    mainStoreName: (state: State) => state.mainStoreName,
    mainStoreId: (state: State) => state.mainStoreId,
    itemGroups: (state: State) => state.itemGroups,
    itemGroupsLoading: (state: State) => state.itemGroupsLoading,
    selectedItems: (state: State) => state.selectedItems,
    selectedBranches: (state: State) => state.selectedBranches,
  },

  mutations: {
    setLoading(state: State, isLoading: boolean) {
      state.loading = Boolean(isLoading)
    },
    setError(state: State, error?: unknown) {
      state.lastError = error || null
    },
    setList(state: State, list?: StockTemplateRecord[] | null) {
      state.list = listOf(list)
    },
    // Ignores null and records without an id, so fetchOne can hand on whatever the service found.
    // The list stays untouched.
    upsertOne(state: State, template: StockTemplateRecord | null) {
      if (template?.templateId) state.byId[template.templateId] = template
    },
    addOne(state: State, template: StockTemplateRecord) {
      if (!template?.templateId) return
      state.list.unshift(template)
      state.byId[template.templateId] = template
    },
    // Changes both copies and makes an entry in byId when there was none, while the list gets no
    // new row.
    updateInList(state: State, template: Change) {
      const id = template?.templateId
      if (!id) return
      changeInList(state, id, template)
      state.byId[id] = { ...state.byId[id], ...template } as StockTemplateRecord
    },
    removeOne(state: State, id: string) {
      state.list = state.list.filter(({ templateId }) => templateId !== id)
      delete state.byId[id]
    },
    // Unlike updateInList this adds no entry to byId, where one made of a lone switch would pass
    // for a whole template.
    mergeToggle(state: State, { id, patch }: { id: string; patch: Change }) {
      changeInList(state, id, patch)
      if (state.byId[id]) state.byId[id] = { ...state.byId[id], ...patch }
    },
    setCategories(state: State, list?: TemplateCategoryNode[] | null) {
      state.categories = listOf(list)
    },
    setCategoriesLoading(state: State, isLoading: boolean) {
      state.categoriesLoading = Boolean(isLoading)
    },
    setMainStoreInfo(state: State, { id, name }: { id?: string | number | null; name?: string | number | null }) {
      state.mainStoreId = id ?? null
      state.mainStoreName = name ?? null
    },
    setItemGroups(state: State, list?: ItemGroupRecord[] | null) {
      state.itemGroups = listOf(list)
    },
    setItemGroupsLoading(state: State, isLoading: boolean) {
      state.itemGroupsLoading = Boolean(isLoading)
    },
    addItemGroup(state: State, group: ItemGroupRecord | null) {
      if (group?.groupId) state.itemGroups.unshift(group)
    },
    // Compared strictly, so the id must have the type that the group holds: '5' doesn't remove
    // group 5.
    removeItemGroup(state: State, id: string | number) {
      state.itemGroups = state.itemGroups.filter(({ groupId }) => groupId !== id)
    },
    setSelectedItems(state: State, list?: MainStoreItemRow[] | null) {
      state.selectedItems = listOf(list)
    },
    setSelectedBranches(state: State, list?: LinkBranchRecord[] | null) {
      state.selectedBranches = listOf(list)
    },
    // Items are matched by itemId, not by object. If filtering shortened the list, the item was
    // selected and is now out; otherwise it goes to the end. With 1 and 2 selected, toggling 1
    // leaves 2, and toggling 3 gives 1, 2, 3.
    toggleSelectedItem(state: State, item: MainStoreItemRow) {
      const others = state.selectedItems.filter(({ itemId }) => itemId !== item.itemId)
      state.selectedItems = others.length < state.selectedItems.length ? others : [...others, item]
    },
    clearQuickLinkSelection(state: State) {
      state.selectedItems = []
      state.selectedBranches = []
    },
  },

  actions: {
    /** Templates copy from the one main store. Returns whether there is exactly one, if need be after the user chose it. */
    async ensureSingleMainStore(context: Context<State>): Promise<boolean> {
      const customer = context.getters.getMainCustomerID
      // True means here that nothing was checked: without a customer no request is made and the
      // caller isn't held up.
      if (!customer) return true
      try {
        const mainStores = (await whileLoading(() => api.listFranchiseStores(customer))).filter(isMain)
        if (rememberMainStore(context, mainStores)) return true
        if (await context.dispatch('templatesModule/pickAndSetSingleMainStore')) return true
        await throwErr(mainStores.length ? severalMainStores : noMainStore, 'Main store required')
        // A failed navigation is swallowed; otherwise the catch below would tell it as a failure
        // to verify the main store.
        await goTo({ name: 'FranchiseStores' }).catch(() => undefined)
      } catch (error) {
        tell(error, 'Failed to verify main store')
      }
      return false
    },
    // Returns true only when a single main store is remembered at the end. No customer, no stores,
    // a dialog that is left and a failed request each give false.
    async pickAndSetSingleMainStore(context: Context<State>): Promise<boolean> {
      const customer = context.getters.getMainCustomerID
      if (!customer) return false
      try {
        const stores = await whileLoading(() => api.listFranchiseStores(customer))
        if (stores.length === 0) {
          tell(null, 'No stores found for your franchise')
          return false
        }
        const chosen = await askForMainStore(stores)
        if (!chosen) return false
        return await whileLoading(async () => {
          await franchiseSettingsApi.enableFranchiseUpdating(String(chosen.storeDB || chosen.storeId))
          showSuccess('Main store updated')
          const now = await afterWrite(api.listFranchiseStores(customer))
          // When the read after the write fails, the chosen store counts as the main one, for the
          // write itself has succeeded. A read that works is believed instead: if it shows no main
          // store or several, this returns false.
          return rememberMainStore(context, now?.filter(isMain) ?? [chosen])
        })
      } catch (error) {
        tell(error, 'Failed to set main store')
        return false
      }
    },

    async fetchList(context: Context<State>): Promise<StockTemplateRecord[]> {
      context.commit('templatesModule/setLoading', true)
      context.commit('templatesModule/setError')
      try {
        // customerOf is called inside the try, so a missing customer also lands in lastError and
        // loading still ends.
        const list = await api.listTemplates(customerOf(context))
        context.commit('templatesModule/setList', list)
        return list
      } catch (error) {
        // The list loaded before stays in place. The error is both kept for the screen and thrown
        // on to the caller.
        context.commit('templatesModule/setError', error)
        throw error
      } finally {
        context.commit('templatesModule/setLoading', false)
      }
    },
    // A failure here only reaches the caller: it isn't kept in lastError, and the categories held
    // before stay.
    async fetchCategories(
      context: Context<State>,
      { flat = false }: { flat?: boolean } = {},
    ): Promise<TemplateCategoryNode[]> {
      context.commit('templatesModule/setCategoriesLoading', true)
      try {
        const categories = await api.listCategories(customerOf(context), { flat })
        context.commit('templatesModule/setCategories', categories)
        return categories
      } finally {
        context.commit('templatesModule/setCategoriesLoading', false)
      }
    },
    async fetchOne(context: Context<State>, id: string): Promise<StockTemplateRecord | null> {
      const template = await api.getTemplate(customerOf(context), id)
      context.commit('templatesModule/upsertOne', template)
      return template
    },
    async create(context: Context<State>, template: Omit<Change, 'templateId'>): Promise<StockTemplateRecord> {
      // The service's answer is held rather than the argument, which has no id.
      const stored = await api.createTemplate(customerOf(context), template)
      context.commit('templatesModule/addOne', stored)
      showSuccess('Template created')
      return stored
    },
    async update(
      context: Context<State>,
      { id, patch }: { id: string; patch: Current<Change> },
    ): Promise<StockTemplateRecord> {
      const stored = await api.updateTemplate(customerOf(context), id, patch)
      // Merged by the id in the answer, so fields that the service leaves out keep their held
      // values.
      context.commit('templatesModule/updateInList', stored)
      showSuccess('Template updated')
      return stored
    },
    async setStatus(
      context: Context<State>,
      { id, isActive }: { id: string; isActive: boolean },
    ): Promise<StockTemplateRecord> {
      return switched(context, id, { isActive }, (customer) => api.setTemplateStatus(customer, id, isActive))
    },
    async setAutoSync(
      context: Context<State>,
      { id, autoSync }: { id: string; autoSync: boolean },
    ): Promise<StockTemplateRecord> {
      return switched(context, id, { autoSync }, (customer) => api.setAutoSync(customer, id, autoSync))
    },
    async remove(context: Context<State>, id: string): Promise<void> {
      await api.deleteTemplate(customerOf(context), id)
      context.commit('templatesModule/removeOne', id)
      showSuccess('Template deleted')
    },

    async applyTemplate(
      context: Context<State>,
      { templateId, payload }: { templateId: string; payload: TemplateApplyRequest },
    ): Promise<TemplateRunRecord> {
      const run = await api.apply(customerOf(context), templateId, payload)
      if (!payload.dryRun) showSuccess('Template applied successfully')
      return run
    },
    // Runs aren't held in the state: each call asks the service, so a screen that follows a run
    // has to ask again.
    async fetchRuns(
      context: Context<State>,
      { templateId, params }: { templateId: string; params?: object },
    ): Promise<TemplateRunRecord[]> {
      return api.listRuns(customerOf(context), templateId, params)
    },
    async fetchRun(
      context: Context<State>,
      { templateId, runId }: { templateId: string; runId: string },
    ): Promise<TemplateRunRecord | null> {
      return api.getRun(customerOf(context), templateId, runId)
    },
    async cancelRun(
      context: Context<State>,
      { templateId, runId }: { templateId: string; runId: string },
    ): Promise<void> {
      await api.cancelRun(customerOf(context), templateId, runId)
    },
    async fetchFranchiseGroups(context: Context<State>): Promise<FranchiseGroupRow[]> {
      return api.listFranchiseGroups(customerOf(context))
    },

    async fetchItemGroups(context: Context<State>): Promise<ItemGroupRecord[]> {
      context.commit('templatesModule/setItemGroupsLoading', true)
      try {
        const groups = await api.listItemGroups(customerOf(context))
        context.commit('templatesModule/setItemGroups', groups)
        return groups
      } finally {
        context.commit('templatesModule/setItemGroupsLoading', false)
      }
    },
    async saveItemGroup(context: Context<State>, group: { name: string; itemIds: string[] }): Promise<ItemGroupRecord> {
      const stored = await api.saveItemGroup(customerOf(context), group)
      context.commit('templatesModule/addItemGroup', stored)
      showSuccess('Item group saved')
      return stored
    },
    async deleteItemGroup(context: Context<State>, id: string | number): Promise<void> {
      await api.deleteItemGroup(customerOf(context), id)
      context.commit('templatesModule/removeItemGroup', id)
      showSuccess('Item group deleted')
    },

    async fetchMainStoreItems(
      context: Context<State>,
      filters: MainStoreItemFilters = {},
    ): Promise<MainStoreItemPage | null> {
      return api.getMainStoreItems(customerOf(context), filters)
    },
    async fetchItemLinkStatus(context: Context<State>, itemIds: string[]): Promise<ItemLinkStatusRow[]> {
      return api.getItemLinkStatus(customerOf(context), itemIds)
    },
    async fetchCaseLinks(
      context: Context<State>,
      source: { sourceStoreDb: string; itemPlaus: string[] },
    ): Promise<CaseLinkRow[]> {
      return api.getCaseLinksFromStore(customerOf(context), source)
    },
    async fetchBranchesForLinking(context: Context<State>): Promise<LinkBranchRecord[]> {
      return api.listBranchesForLinking(customerOf(context))
    },
    async linkItemsToBranches(context: Context<State>, request: QuickLinkRequest): Promise<void> {
      await api.linkItemsToBranches(customerOf(context), request)
      // The counts come from the request, not from an answer: three ids and two stores give "3
      // items to 2 branch(es)". The selection isn't cleared here; that takes a commit of its own.
      showSuccess(`Successfully linked ${request.itemIds.length} items to ${request.storeIds.length} branch(es)`)
    },
  },
})

/**
 * These constants can stand below the module because the actions read them when they run, after
 * the file has been evaluated.
 */
const noMainStore = 'No main store is set for your franchise. Please set a main store before using Stock Templates.'
const severalMainStores =
  'Multiple stores are marked as Main. Please ensure only one main store is set before using Stock Templates.'

type CustomerID = string | number

/**
 * Shows the failure without waiting for it, so the caller can return false at once. The closing
 * message of ensureSingleMainStore is awaited instead, because a change of screen follows it.
 */
function tell(error: unknown, otherwise: string): void {
  void throwErr(tellInPlace(error, otherwise))
}

/** The list shows the switch's new position at once, and the old one again when the service refuses. */
async function switched(
  context: Context<State>,
  id: string,
  patch: Partial<Record<'isActive' | 'autoSync', boolean>>,
  call: (customer: CustomerID) => Promise<StockTemplateRecord>,
): Promise<StockTemplateRecord> {
  // Committed before the first await, so the screen needn't wait for the service.
  context.commit('templatesModule/mergeToggle', { id, patch })
  try {
    // Finding the customer inside the try lets a missing one undo the switch as well.
    const template = await call(customerOf(context))
    // The service may answer only what has changed.
    context.commit('templatesModule/upsertOne', template && { ...context.state.byId[id], ...template })
    return template
  } catch (error) {
    // The old position is worked out, not remembered: { isActive: true } turns into { isActive:
    // false }. Callers therefore have to pass the opposite of what is shown.
    const before = Object.fromEntries(Object.entries(patch).map(([name, isOn]) => [name, !isOn]))
    context.commit('templatesModule/mergeToggle', { id, patch: before })
    throw error
  }
}

/**
 * Throws before a request goes out. An id of 0 or an empty string counts as no customer.
 */
function customerOf(context: Context<State>): CustomerID {
  const customer = context.getters.getMainCustomerID
  if (!customer) throw new TemplateServiceError(new Error('No mainCustomerId found. Please select a store first.'))
  return customer
}

/**
 * A flag may come as the text '0', which is truthy in itself, so it has to go through isSet.
 */
const isMain = ({ isMainStore }: FranchiseBranchRow) => isSet(isMainStore)

/**
 * Succeeds only for exactly one store; none or several leave the state as it is. A store with id 7
 * and an empty name is remembered with 7 as its name.
 */
function rememberMainStore({ commit }: Context<State>, mainStores: FranchiseBranchRow[]): boolean {
  const [store, ...others] = mainStores
  if (!store || others.length) return false
  commit('templatesModule/setMainStoreInfo', { id: store.storeId, name: store.storeName || store.storeId })
  return true
}

async function askForMainStore(stores: FranchiseBranchRow[]): Promise<FranchiseBranchRow | undefined> {
  // One id that isn't all digits keeps the received order for the whole list, since Number could
  // give NaN for it and upset the sort.
  const areNumbered = stores.every(({ storeId }) => /^\d+$/.test(String(storeId)))
  // sort works in place, hence the copy. Compared as numbers 9 comes before 10, which text order
  // would reverse.
  const inOrder = areNumbered ? [...stores].sort((one, other) => Number(one.storeId) - Number(other.storeId)) : stores
  // With several main stores the last in this order is preselected: of 10 and 12 it is 12. With
  // none it is the first store, so the list mustn't be empty; the caller has ruled that out.
  const current = inOrder.findLast(isMain) ?? inOrder[0]!
  const chosen = await askFor({
    title: 'Select Main Store',
    field: {
      label: 'Main store',
      kind: 'choice',
      initial: current.storeId,
      options: inOrder.map((store) => ({
        title: `${store.storeName || store.storeId}${isMain(store) ? ' (Main)' : ''}`,
        value: store.storeId,
      })),
    },
    confirm: 'Set as Main',
  })
  // Ids are compared as text, so 11 and '11' match. A dialog that is left gives no matching id,
  // and the result is undefined.
  return stores.find(({ storeId }) => String(storeId) === String(chosen))
}

/**
 * Builds a new array and a new object for the match. The other templates stay the same objects,
 * and an unknown id changes no row.
 */
function changeInList(state: State, id: string, fields: Change): void {
  state.list = state.list.map((template) => (template.templateId === id ? { ...template, ...fields } : template))
}

/**
 * Anything but an array, such as null or undefined, becomes an empty list, so readers of the state
 * can loop over it unchecked.
 */
const listOf = <Item>(list: Item[] | null | undefined): Item[] => (Array.isArray(list) ? list : [])
