import { computed, getCurrentScope, onScopeDispose, ref } from 'vue'
import { isMeant } from '@/core/dialogs/doubts'
import { quietly, titled } from '@/core/failures/errorHandler'
import type { Sorting } from '@/core/kit/list/listProps'
import { useAction, useLoad } from '@/core/kit/load'
import { showSuccess, showWarning, throwErr } from '@/core/messages/messages'
import { isFree, shownLoads } from '@/core/navigation/waiting/holding'
import { atOnce, readEach } from '@/core/requests/readEach'
import { counted, cutLength, phrase } from '@/core/values/format'
import { useCataloguePages, type FlowMode } from '@/shared/catalogueGrid/cataloguePages'
import { doubtAbout, doubtAboutCosts, isLikelySlip } from '@/shared/itemFields/priceSlips'
import { sendNewPrices } from '@/shared/itemFields/scalePrices'
import { requireRates } from '@/shared/tax/rates'
import type { PriceFigure } from '@/store/catalogue/priceFigures'
import { dispatch } from '@/store/store'
import { chunkedPrices } from './chunkedPrices'
import { clashOf, doubtAboutClashes } from './clashes'
import { asKept, priceChanges, refusedFields, type PriceChange } from './priceChanges'
import { priceRow, type PriceRow } from './priceRows'
import { readPriceList } from './requests'
import { keepsEarlier, pricesIn } from './uploadedPrices'

const anyCategory = { Department: null, SubDep: null, Subdep2: null }
const everyItem = { PLU: null, Description: null, ...anyCategory, TaxLabels: null, Made: null, archived: false }

/** The catalogue in `pages`, whose typed prices go out `chunked`; or the `whole` of it, whose prices go out at once. */
export function usePriceEditor(mode: FlowMode) {
  const changes = priceChanges()
  const isPaged = mode === 'optimized'
  const pages = isPaged
    ? useCataloguePages({
        searchDelay: 300,
        prepare: requireRates,
        toRow: (names, item) => changes.renew(priceRow(item, names)),
      })
    : undefined
  const whole = isPaged ? undefined : useLoad(readWhole, [])
  const rows = computed(() => pages?.rows ?? whole!.value)
  const sorted = ref<Sorting | null>({ key: 'Description', descending: false })
  const chunked = isPaged ? chunkedPrices(changes) : undefined
  if (getCurrentScope()) {
    const timer = setInterval(readWaiting, minute)
    // Nothing is read while another window covers this one.
    const comeBack = () => isOlderThan(1) && readWaiting()
    document.addEventListener('visibilitychange', comeBack)
    onScopeDispose(() => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', comeBack)
    })
  }
  if (isPaged && getCurrentScope()) {
    // What was typed may stand on a page that isn't shown, and so isn't read again.
    const readChanged = () => readAhead()
    shownLoads.add(readChanged)
    onScopeDispose(() => shownLoads.delete(readChanged))
  }

  /**
   * Each price goes out with the item's cost, and each cost with its price. The one that nobody typed may change at any time,
   * so it is read as the typing begins, and again at the press. More items than can be read at once would keep the user
   * waiting then: they are read every minute or so until they are sent.
   */
  let reading: Promise<unknown> = Promise.resolve()
  /** When all that is changed was read last; 0 where something couldn't be. */
  let readAt = Date.now()
  const isOlderThan = (minutes: number) => Date.now() - readAt >= minutes * minute

  function readWaiting(): void {
    const count = changes.count()
    // What is being sent, or asked about, stays as it is.
    if (count <= atOnce || !isFree.value || document.hidden) return
    // Many take the whole catalogue, so they are read less often.
    if (count <= mostReadSingly || isOlderThan(5)) void readAhead()
  }
  function readAhead(codes?: string[]): Promise<unknown> {
    const earlier = reading
    reading = quietly(readAgain(codes)).then(() => earlier)
    return reading
  }
  async function readAgain(codes?: string[]): Promise<void> {
    const begun = Date.now()
    try {
      const items = await readItems(codes ?? changes.all().map(({ row }) => row.PLU))
      for (const item of items) if (item) changes.reprice(priceRow(item))
      if (!codes) readAt = begun
    } catch (error) {
      readAt = 0
      throw error
    }
  }
  async function readWhole(): Promise<PriceRow[]> {
    const [items] = await Promise.all([readCatalogue(), requireRates()])
    readAt = Date.now()
    return items.map((item) => changes.renew(priceRow(item)))
  }

  function type(row: PriceRow, field: PriceFigure, value: number | null, entry?: string): void {
    if (!changes.has(row)) void readAhead([row.PLU])
    changes.type(row, field, value, entry)
  }

  /** Asked about once. A retry sends them as they were meant. */
  const meant = new Set<string>()
  async function areMeant() {
    const isNew = (figures: unknown) => !meant.has(JSON.stringify(figures))
    const [prices, costs] = [changes.newPrices().filter(isNew), changes.newCosts().filter(isNew)]
    const clashes = changes
      .all()
      .flatMap((change) => clashOf(change) ?? [])
      .filter(isNew)
    const confirm = 'Update All the Same'
    const areAll = await isMeant(
      doubtAbout(prices.filter(isLikelySlip), confirm),
      doubtAboutCosts(costs, confirm),
      doubtAboutClashes(clashes, confirm),
    )
    if (areAll) for (const figures of [...prices, ...costs, ...clashes]) meant.add(JSON.stringify(figures))
    return areAll
  }

  const sending = useAction((work: () => Promise<void>) => work())

  async function send(work: () => Promise<void>) {
    await sending.run(async () => {
      // One that has come back after a reload may stand in a row that the search hides.
      const refused = changes.all().find((change) => refusedFields(change).length)
      if (refused) return void showWarning(phrase`Correct what was refused first: ${refused.row.Description}`)
      await reading
      if (changes.count() <= atOnce || isOlderThan(10)) await titled(readAgain(), 'Nothing was saved')
      if (!(await areMeant())) return
      if (changes.count()) await work()
      else showWarning('No Items updated')
    })
    chunked?.recount()
  }

  async function sendAtOnce() {
    const items = changes.changedRows(rows.value)
    // An item that was archived meanwhile is in the list no more, and isn't sent.
    const sent = changes.pending(items.map(({ PLU }) => PLU))
    if (!sent.length) return void showWarning('No Items updated')
    await dispatch('massUpdatePrices', { items })
    changes.settle(sent)
    const codes = new Set(sent.map(({ plu }) => plu))
    void sendNewPrices((code) => codes.has(code))
  }

  const upload = useAction(async (workbook: File) => {
    const list = await readPriceList(workbook)
    const stored = await readWhole()
    if (whole) changes.clear()
    const { given, unknown, unusable } = pricesIn(list, stored)
    const isAsStored = ({ typed }: PriceChange) => !typed.cost && !typed.price
    const areKept = await keepsEarlier(
      given
        .filter(isAsStored)
        .map(({ row }) => row)
        .filter(changes.has),
    )
    for (const { row, typed } of given)
      changes.put({ row, typed: areKept ? { ...changes.typedOver(row), ...typed } : typed })
    const taken = given.map(({ row }) => row)
    if (whole) Object.assign(whole, { value: taken, failure: '' })
    else pages!.show(taken)
    // A price that was changed here since the list was exported would go back to the old one. On top it can be seen.
    sorted.value = { key: 'change', descending: true }
    const leftOut = [
      { codes: unknown, why: 'Left out, not in the stock list' },
      { codes: unusable, why: 'Left out, no cost or price of 0 or more' },
    ].filter(({ codes }) => codes.length)
    if (leftOut.length)
      void throwErr(
        leftOut.map(({ codes, why }) => `${why}: ${cutLength(codes.join(', '), 600)}`).join('\n'),
        'Please check the list',
      )
    const costs = given.filter(({ typed }) => typed.cost).length
    const read = `${counted(taken.length, 'row')} read${costs ? `, ${costs} with another cost` : ''}`
    showSuccess(`${read}. Nothing is saved before "Update Prices".`)
  })

  /** The changed rows stand on top, whichever page of the catalogue they are on. */
  function goOn(left: { prices: PriceChange[] }): void {
    left.prices.map(asKept).forEach(changes.put)
    rows.value.forEach(changes.renew)
    sorted.value = { key: 'change', descending: true }
    if (!pages) return
    pages.show(changes.all().map(({ row }) => row))
    void pages.start()
    void readAhead()
  }

  return {
    changes: { ...changes, type },
    pages,
    whole,
    rows,
    sorted,
    upload,
    progress: chunked?.progress,
    sending,
    hasUnsent: () => changes.count() > 0,
    /** What is lost with its page; null while that is nothing. */
    unsent: () => (changes.count() ? { prices: changes.all() } : null),
    goOn,
    update: () => send(chunked?.apply ?? sendAtOnce),
    retry: () => send(chunked!.retry),
  }
}

const minute = 60_000
const mostReadSingly = 50

/** A few items are read one by one, and many with the catalogue, in one request. */
const readItems = (codes: string[]) =>
  codes.length > mostReadSingly ? readCatalogue() : readEach(codes, (code) => dispatch('getItemByPLU', code))

const readCatalogue = () => dispatch('getAllStock', { ...everyItem, limit: 15000 })
