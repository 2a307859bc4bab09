import { computed, shallowReactive } from 'vue'
import { useLoad } from '@/core/kit/load'
import { toNumber } from '@/core/values/numbers'
import { catalogueRow, useCataloguePages, type CatalogueRow } from '@/shared/catalogueGrid/cataloguePages'
import { dispatch } from '@/store/store'
import { countTypes, isToBeCounted, scopeOf, type CountPlan } from './countPlan'

export interface CountLine extends CatalogueRow {
  /** A count that the services sent along: shown until another is typed, and not posted again. */
  countedQty: number | string | null
  /** What the shelf should hold. The export leaves records out, as whoever counts isn't to know it. */
  books: { quantity: number }
}

const booksOf = ({ QTY }: { QTY?: number }) => ({ quantity: toNumber(QTY) })

/**
 * The lines of a count in the order of their descriptions: `pages` of them, or the `whole` scope at once, with all whose codes
 * `typedFor` names. The `counted` ones stand among the first page too, to be looked over before they are booked.
 */
export function useCountLines(
  plan: CountPlan,
  typedFor: () => Iterable<string>,
  counted: ReadonlyMap<string, CountLine> = new Map(),
) {
  const pages = plan.flowMode === 'optimized' ? usePagedLines(plan, counted) : undefined
  const whole = pages ? undefined : useLoad(() => loadWholeScope(plan, new Set(typedFor())), [], { isEdited: true })
  const { compare } = new Intl.Collator(undefined, { sensitivity: 'base' })
  const lines = computed(() =>
    (pages?.rows ?? whole!.value).toSorted((one, other) => compare(one.Description, other.Description)),
  )
  return { pages, whole, lines }
}

function usePagedLines(plan: CountPlan, counted: ReadonlyMap<string, CountLine>) {
  const pages = useCataloguePages<CountLine>({
    searchDelay: 350,
    categories: scopeOf(plan),
    alwaysListed: () => counted.values(),
    toRow: (names, item, earlier) =>
      shallowReactive({
        ...names,
        countedQty: item.countedQty ?? earlier?.countedQty ?? '',
        books: booksOf(item),
      }),
  })
  void pages.start()
  return pages
}

/** Only what is listed gets booked, so items that were counted before a break stay, also if they no longer fit the plan. */
async function loadWholeScope(
  { type, categories, listId }: CountPlan,
  typedFor: ReadonlySet<string>,
): Promise<CountLine[]> {
  const loaded = await (type === countTypes.custom
    ? dispatch('getStockTakeItemsList', listId!)
    : dispatch('getStockByDepartment', categories))
  const lines = loaded
    .map((item) => ({ ...item, ...catalogueRow(item), countedQty: '', books: booksOf(item) }))
    .filter((line) => isToBeCounted(type, line) || typedFor.has(line.PLU))
  const listed = new Set(lines.map(({ PLU }) => PLU))
  const others = [...typedFor].filter((code) => !listed.has(code))
  return [...lines, ...others.map(lineOfCode)]
}

const lineOfCode = (PLU: string): CountLine => ({
  PLU,
  Description: 'No longer on this list',
  Description2: '',
  countedQty: '',
  books: booksOf({}),
})
