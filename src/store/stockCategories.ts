/*
 * Keeps one store's stock categories as a flat list and derives the choices of each level from it.
 * The action requests the rows, drops and sorts them, then commits; the mutation sets the state
 * and writes the same list to storage, from which a commit without a list reads it back. Getters
 * compare names without regard to case and pass what they find through one shared helper.
 */
import { storeDB } from '@/core/currentSession'
import { toPascalCase } from '@/core/format'
import { franchise, get } from '@/core/http'
import type { CategoryRecord } from '@/core/records'
import { defineModule } from '@/core/registry'
import { Storage } from '@/core/storage'
import type { Context } from './store'

interface State {
  categories: CategoryRecord[]
}

/** Three levels of categories in one flat list: a level's row leaves the names of those below it empty. */
export const stockCategoryModule = defineModule({
  state: (): State => ({ categories: [] }),

  getters: {
    getCategories: (state: State) => state.categories,
    getAllMainCategories: (state: State) => names(state.categories.map(({ MainCatName }) => MainCatName)),
    getAllSubCategories: (state: State) => (main: string | null) =>
      names(state.categories.filter((row) => isSame(row.MainCatName, main)).map(({ SubCatName }) => SubCatName)),
    getAllSub2Categories: (state: State) => (main: string | null, sub: string | null) =>
      names(state.categories.filter((row) => isSame(row.MainCatName, main) && isSame(row.SubCatName, sub)).map(({ SubCatName2 }) => SubCatName2)),
  },

  mutations: {
    /** Without a list, the one kept for this session comes back. */
    setCategories(state: State, categories?: CategoryRecord[]) {
      // The kept list arrives after the commit has returned, so readers see the former categories
      // until then.
      if (!categories) return void Storage.getCategories().then((kept) => (state.categories = kept ?? []))
      state.categories = categories
      // A failed write is swallowed: the list in the state is already usable.
      void Storage.setCategories(categories).catch(() => undefined)
    },
  },

  actions: {
    async getCategories({ commit }: Context<State>): Promise<void> {
      const rows = await get<CategoryRecord[]>(franchise`category/${await storeDB()}/getAll`)
      // Goes before the sort, which calls a method on each main name and would throw on null.
      const named = rows.filter(({ MainCatName }) => MainCatName?.trim())
      commit('setCategories', named.sort((one, other) => one.MainCatName.localeCompare(other.MainCatName)))
    },
  },
})

/** Title case, each once, in the order of the alphabet. */
function names(values: string[]): string[] {
  // Converting before the Set makes spellings that convert to the same text count once.
  const given = values.filter((name) => name?.trim()).map(toPascalCase)
  return [...new Set(given)].sort((one, other) => one.localeCompare(other))
}

export function isSame(one: string | null | undefined, other: string | null | undefined): boolean {
  // Null, undefined and empty text are equal here, so a null sub category finds the rows that have
  // none.
  return (one ?? '').toLowerCase() === (other ?? '').toLowerCase()
}
