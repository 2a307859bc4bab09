/*
 * Keeps the stock categories as flat rows and reads a tree of three levels out of them, matching
 * names whatever their case. Creating and editing at each level ends in createUpdateMain, which
 * cleans the names, posts the row and has the list read again, so the state follows the service
 * and is not patched by hand. Edits pass through changeCategory first, which compares the row as
 * it was opened, as edited and as stored now. The dialog actions find their row in the list
 * already loaded and save while the dialog is open. isHiddenFromSales applies the same name
 * matching to items.
 */
import { storeDB } from '@/core/storage/currentSession'
import { titled } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import { phrase, toPascalCase } from '@/core/values/format'
import { del, franchise, getList, post } from '@/core/requests/http'
import { throwErr } from '@/core/messages/messages'
import { ask, type Question } from '@/core/dialogs/questions'
import { findRow, saveChanges } from '@/core/kit/record/record'
import type { CategoryRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { thenReadAgain } from '@/store/thenReadAgain'
import { Storage } from '@/core/storage/storage'
import { persisted } from '@/store/persisted'
import type { ItemCode, StockItemRecord } from './stockItem'
import type { Context } from '@/store/store'

/** What is saved of a category; which names it has says its level. */
export interface CategoryForm {
  /** Nothing for a new one. */
  id?: number | null
  MainCatName: string
  /**
   * Empty, blank or missing means the row is a main category; createUpdateMain sends null for it.
   */
  SubCatName?: string | null
  SubCatName2?: string | null
  Franchise?: boolean
  /** Hidden from sales. */
  Stock?: boolean
  zra_commodity?: string | null
}

/** A category of the revenue authority, which one of the store's can be tied to. */
export interface ZraCommodity {
  Commodity: string
  Commodity_Title: string
}

/**
 * Goes out whole as the query of the delete request, so the field names here are the names in that
 * query.
 */
export interface CategoryRemoval {
  mainCategory: string
  subCategory?: string | null
  sub2Category?: string | null
  archiveStock: boolean
}

/** A request to move items into another category; a level without a name stays empty. */
export interface CategoryMove {
  mainCategory: string
  subCategory: string
  sub2Category: string
  plus: ItemCode[]
}

interface State {
  categories: CategoryRecord[]
}

type Names = Pick<CategoryForm, 'MainCatName' | 'SubCatName' | 'SubCatName2'>

const keepCategories = persisted(Storage.setCategories, Storage.getCategories)

/** Three levels of categories in one flat list: a level's row leaves the names of those below it empty. */
export const stockCategoryModule = defineModule({
  state: (): State => ({ categories: [] }),

  getters: {
    getCategories: (state: State) => state.categories,
    // Rows of the lower levels carry the main name too, so the same name comes in many times and
    // is folded to one by names.
    getAllMainCategories: (state: State) => names(state.categories.map(({ MainCatName }) => MainCatName)),
    // The main category's own row matches as well, but its empty sub name is dropped by names.
    getAllSubCategories: (state: State) => (main: string | null | undefined) =>
      names(
        state.categories.filter((row) => isSameCategory(row.MainCatName, main)).map(({ SubCatName }) => SubCatName),
      ),
    // Both names above are compared, since two main categories may each have a sub category of the
    // same name.
    getAllSub2Categories: (state: State) => (main: string | null | undefined, sub: string | null | undefined) =>
      names(
        state.categories
          .filter((row) => isSameCategory(row.MainCatName, main) && isSameCategory(row.SubCatName, sub))
          .map(({ SubCatName2 }) => SubCatName2),
      ),
  },

  mutations: {
    /** Called without a list, restores the one stored for this session. */
    setCategories: (state: State, categories?: CategoryRecord[]) =>
      keepCategories(categories, (list) => (state.categories = list ?? [])),
  },

  actions: {
    async getCategories({ commit }: Context<State>): Promise<void> {
      const rows = await getList<CategoryRecord>(franchise`category/${await storeDB()}/getAll`)
      // Rows without a main name belong nowhere in the tree. They must go before the sorting
      // below, where calling localeCompare on a missing name would throw.
      const named = rows.filter(({ MainCatName }) => MainCatName?.trim())
      commit(
        'setCategories',
        named.sort((one, other) => one.MainCatName.localeCompare(other.MainCatName)),
      )
    },
    // Asks under the fixed name maindb where the other requests put the store's own, and hands the
    // hits to the caller without touching the state.
    async searchZraCategories(_: Context<State>, name: string): Promise<ZraCommodity[]> {
      return getList(franchise`category/maindb/searchZRACatgeories`, { query: { name } })
    },

    /** Saves a category of any level and answers its main category's name as it was saved. */
    async createUpdateMain(
      { dispatch }: Context<State>,
      { id, MainCatName, SubCatName, SubCatName2, Franchise, Stock, zra_commodity }: CategoryForm,
    ): Promise<string> {
      // Cleaning comes before the check, so a name of blanks only is refused like an empty one.
      const name = categoryName(MainCatName)
      if (!name) throw new Error('Category name is required')
      // The level is settled here: a lower name that is empty after cleaning becomes null. The
      // flag is called franchise in the body but Franchise in the form. Flags are turned into real
      // booleans, so a missing one goes out as false.
      const category = {
        id,
        MainCatName: name,
        SubCatName: categoryName(SubCatName) || null,
        SubCatName2: categoryName(SubCatName2) || null,
        franchise: isSet(Franchise),
        Stock: isSet(Stock),
        zra_commodity,
      }
      // The getters and the edit dialogs work from the held list, so it is read again to bring in
      // the saved row, with its id if it is new.
      await thenReadAgain(post(franchise`category/${await storeDB()}`, category), () => dispatch('getCategories'))
      return name
    },
    /** Changes a stored category, on top of what somebody else has changed of it since it was read as `before`. */
    async changeCategory(
      { state, dispatch }: Context<State>,
      { before, edited }: { before: CategoryForm; edited: CategoryForm },
    ): Promise<string> {
      // Tells saveChanges how to read the category afresh, how to save it and what its fields are
      // called on screen.
      const record = {
        async read() {
          await dispatch('getCategories')
          // The list is taken from the state after the reading, because setCategories puts a new
          // array there. The row is found by id, as its name may be the very thing that changed.
          return asShown(await findRow(state.categories, ({ id }) => id === before.id))
        },
        save: (category: CategoryForm) => dispatch('createUpdateMain', category),
        labels: {
          MainCatName: 'Category Name',
          SubCatName: 'Sub Category Name',
          SubCatName2: 'Sub 2 Category Name',
          Franchise: 'Franchise Category',
          Stock: 'Hide Category From Sales',
          zra_commodity: 'Commodity Code',
        },
      }
      // Both sides go through asShown, as the fresh row does in read. Otherwise a stored "bakery"
      // against an edited "Bakery" would count as a change of name.
      return saveChanges(record, asShown(before), asShown(edited))
    },
    async createMainCategory(
      { dispatch }: Context<State>,
      { id, MainCatName, Franchise, Stock, zra_commodity }: CategoryForm,
    ): Promise<string> {
      // No lower names are passed on, so createUpdateMain sends them as null and the row is a main
      // category.
      return dispatch('createUpdateMain', { id, MainCatName, Franchise, Stock, zra_commodity })
    },
    async editMainCategory(
      { dispatch }: Context<State>,
      { id, MainCatName, Franchise, Stock }: CategoryForm,
    ): Promise<string> {
      return dispatch('createUpdateMain', { id, MainCatName, Franchise, Stock })
    },
    async createSubCategory(
      { dispatch }: Context<State>,
      { MainCatName, SubCatName, Franchise, Stock }: CategoryForm,
    ): Promise<string> {
      // The null id marks the category as new.
      return dispatch('createUpdateMain', { id: null, MainCatName, SubCatName, Franchise, Stock })
    },
    async editSubCategory(
      { dispatch }: Context<State>,
      { id, MainCatName, SubCatName, Franchise, Stock }: CategoryForm,
    ): Promise<string> {
      return dispatch('createUpdateMain', { id, MainCatName, SubCatName, Franchise, Stock })
    },
    async archiveCategory({ dispatch }: Context<State>, removal: CategoryRemoval): Promise<void> {
      // The removal can name a category of any level; archiveStock travels with it in the same
      // query.
      const request = del(franchise`category/${await storeDB()}/deleteCategory`, { query: removal })
      await thenReadAgain(titled(request, 'Could not delete Category'), () => dispatch('getCategories'))
    },

    async moveBetweenCategories(_: Context<State>, move: CategoryMove): Promise<void> {
      // Moves items and not categories, so the list of categories is not read again.
      await post(franchise`category/${await storeDB()}/moveBetweenCategories`, move)
    },

    async createStockCategoryDialog({ dispatch }: Context<State>): Promise<void> {
      // createUpdateMain answers the main name as saved, so typing "pet FOOD" is reported as "Pet
      // Food".
      const save = (typed: TypedCategory) =>
        dispatch('createMainCategory', { MainCatName: typed.name, ...flags(typed) })
      await askForCategory(
        { title: 'Create New Stock Category', confirm: 'Create' },
        save,
        (name) => `Stock Category ${name} created successfully`,
      )
    },
    async createSubCategoryDialog({ dispatch }: Context<State>, MainCatName: string): Promise<void> {
      // The action below answers the main category's name, so the new sub category's saved
      // spelling is worked out here for the message.
      const save = async (typed: TypedCategory) => {
        await dispatch('createSubCategory', { MainCatName, SubCatName: typed.name, ...flags(typed) })
        return categoryName(typed.name)
      }
      await askForCategory(
        { title: `Create Sub Category in ${MainCatName}`, confirm: 'Create' },
        save,
        (name) => `Sub Category ${name} created successfully`,
      )
    },
    async createSub2CategoryDialog({ dispatch }: Context<State>, above: Names): Promise<void> {
      // The typed name is spread after the levels above, so it wins over a third name that might
      // come with them.
      const save = (typed: TypedCategory) =>
        dispatch('createUpdateMain', { ...above, SubCatName2: typed.name, ...flags(typed) })
      await askForCategory(
        { title: 'Create Sub 2 Category', text: levelsAbove(above), confirm: 'Create' },
        save,
        () => 'Sub 2 Category created successfully',
      )
    },
    async editMainCategoryDialog(context: Context<State>, MainCatName: string): Promise<void> {
      // Rows below the main category carry its name too. Without the test for an empty sub name,
      // Fruit / Citrus could be found first and the edit would land on the wrong row.
      const row = context.state.categories.find(
        (category) => !category.SubCatName?.trim() && isSameCategory(category.MainCatName, MainCatName),
      )
      await editCategory(context, row, { title: 'Edit Stock Category' }, 'MainCatName')
    },
    async editSubCategoryDialog(context: Context<State>, { MainCatName, SubCatName }: Names): Promise<void> {
      // Only the sub category's own row has an empty third name; the rows below it share the other
      // two.
      const row = context.state.categories.find(
        (category) =>
          !category.SubCatName2?.trim() &&
          isSameCategory(category.MainCatName, MainCatName) &&
          isSameCategory(category.SubCatName, SubCatName),
      )
      const title = `Edit Sub Stock Category in ${MainCatName}`
      await editCategory(context, row, { title }, 'SubCatName')
    },
    async editSub2CategoryDialog(context: Context<State>, levels: Names): Promise<void> {
      // With all three names compared, no row of a higher level can match as long as the third
      // name asked for is filled.
      const row = context.state.categories.find((category) =>
        (['MainCatName', 'SubCatName', 'SubCatName2'] as const).every((level) =>
          isSameCategory(category[level], levels[level]),
        ),
      )
      const question = { title: 'Edit Sub Category', text: levelsAbove(levels) }
      await editCategory(context, row, question, 'SubCatName2')
    },
  },
})

interface TypedCategory {
  name: string
  isFranchise: boolean
  isHidden: boolean
}

/** The one category dialog; it stays open with the reason when the category can't be saved. */
async function askForCategory(
  question: Question,
  save: (typed: TypedCategory) => Promise<string>,
  saved: (name: string) => string,
  start?: TypedCategory,
): Promise<void> {
  // The save runs as the dialog's work, and the name it answers comes back as result.
  const { confirmed, result } = await ask({
    ...question,
    fields: [
      { name: 'name', label: 'Category Name', initial: start?.name },
      { name: 'isFranchise', label: 'Franchise Category', kind: 'switch', initial: start?.isFranchise },
      { name: 'isHidden', label: 'Hide Category From Sales', kind: 'switch', initial: start?.isHidden },
    ],
    // Stops just the empty text. A name of blanks gets through here and is refused by
    // createUpdateMain, whose message is the same.
    validate: ({ name }) => (name ? null : 'Category name is required'),
    work: (values) => save(values as TypedCategory),
  })
  // Leaving the dialog ends quietly, without the message of success.
  if (confirmed) await ask({ title: 'Success', text: saved(result ?? ''), icon: 'success', cancel: false })
}

/** Changes the flags of a category and the name of its own level. */
async function editCategory(
  { dispatch }: Context<State>,
  row: CategoryRecord | undefined,
  question: Question,
  level: keyof Names,
): Promise<void> {
  // There is no row when the list is out of date, for instance because the category was renamed
  // since the screen was drawn.
  if (!row) return throwErr('An Error Occured \n Please Refresh!')
  const start = { name: categoryName(row[level]), isFranchise: isSet(row.Franchise), isHidden: isSet(row.Stock) }
  // The row found at opening serves as before, so changes made by others while the dialog is open
  // can be told from the user's own. Only the name of this level and the two flags are replaced;
  // the id and the other names come from the row.
  await askForCategory(
    { ...question, confirm: 'Apply' },
    (typed) => dispatch('changeCategory', { before: row, edited: { ...row, [level]: typed.name, ...flags(typed) } }),
    () => 'Stock Category edited successfully',
    start,
  )
}

/** Names and flags in one spelling, so that only what was changed differs. */
const asShown = (category: CategoryForm): CategoryForm => ({
  ...category,
  MainCatName: categoryName(category.MainCatName),
  SubCatName: categoryName(category.SubCatName),
  SubCatName2: categoryName(category.SubCatName2),
  Franchise: isSet(category.Franchise),
  Stock: isSet(category.Stock),
})

/**
 * Stock is true for a category that is hidden, so isHidden goes over as it is, without being
 * inverted.
 */
const flags = ({ isFranchise, isHidden }: TypedCategory) => ({ Franchise: isFranchise, Stock: isHidden })
const levelsAbove = ({ MainCatName, SubCatName }: Names) =>
  phrase`Main Category : ${MainCatName}\nSub Category : ${SubCatName}`

/** Whether an item is for the kitchen or the shop itself: its category, or one above it, is hidden from sales. */
export function isHiddenFromSales(
  { Department, SubDep, Subdep2 }: Partial<Pick<StockItemRecord, 'Department' | 'SubDep' | 'Subdep2'>>,
  categories: readonly CategoryRecord[],
): boolean {
  // A level the category leaves empty covers everything below it. A hidden Bakery thus takes in an
  // item in Bakery / Bread, while a hidden Bakery / Bread leaves Bakery / Cakes on sale.
  const isIn = (category: string | null, name: string | undefined) =>
    !category?.trim() || isSameCategory(category, name)
  // One hidden category on the item's path is enough; a visible sub category does not lift what is
  // set above it.
  return categories.some(
    ({ MainCatName, SubCatName, SubCatName2, Stock }) =>
      isSet(Stock) && isSameCategory(MainCatName, Department) && isIn(SubCatName, SubDep) && isIn(SubCatName2, Subdep2),
  )
}

/** A name as it is saved. */
export const categoryName = (typed: string | null | undefined) => toPascalCase(typed?.trim() ?? '')

/** Title case, each once, in the order of the alphabet. */
function names(values: string[]): string[] {
  // The case is evened out before the Set is made, since a Set tells "fruit" from "FRUIT". Empty
  // names are left out first.
  const given = values.filter((name) => name?.trim()).map(toPascalCase)
  return [...new Set(given)].sort((one, other) => one.localeCompare(other))
}

/** Neither letter case nor blanks at the ends tell categories apart. */
export function isSameCategory(one: string | null | undefined, other: string | null | undefined): boolean {
  // Null, undefined and blanks all become an empty text and so equal each other. A caller looking
  // for a filled level has to rule out empty names itself.
  return categoryName(one).toLowerCase() === categoryName(other).toLowerCase()
}
