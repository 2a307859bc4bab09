import { computed, ref } from 'vue'
import { isMeant } from '@/core/dialogs/doubts'
import type { Sorting } from '@/core/kit/list/listProps'
import { useAction, useLoad } from '@/core/kit/load'
import { saveChanges } from '@/core/kit/record/record'
import { showInfo, showSuccess, showWarning, throwErr } from '@/core/messages/messages'
import { refuseIfStopped } from '@/core/navigation/waiting/holding'
import { counted, cutLength } from '@/core/values/format'
import { sendEach } from '@/shared/batches/sendEach'
import { useCataloguePages, type FlowMode } from '@/shared/catalogueGrid/cataloguePages'
import { outdatedSpecials } from '@/shared/itemFields/outdatedSpecials'
import { doubtAbout, doubtAboutCosts, isLikelySlip } from '@/shared/itemFields/priceSlips'
import { sendNewPrices } from '@/shared/itemFields/scalePrices'
import { requireRates } from '@/shared/tax/rates'
import { dispatch } from '@/store/store'
import { chunkedPrices } from './chunkedPrices'
import { priceChanges, type ItemPrices } from './priceChanges'
import { priceRow } from './priceRows'
import { readPriceList } from './requests'
import { stillMeant, withMeantCosts, withPresentCosts } from './uploadQuestions'

const anyCategory = { Department: null, SubDep: null, Subdep2: null }
const everyItem = { PLU: null, Description: null, ...anyCategory, TaxLabels: null, Made: null, archived: false }

/** The catalogue in `pages`, whose changes go out `chunked`; or the `whole` of it, whose changes go out at once. */
export function usePriceEditor(mode: FlowMode) {
  const changes = priceChanges()
  const isPaged = mode === 'optimized'
  const pages = isPaged
    ? useCataloguePages({
        searchDelay: 300,
        prepare: requireRates,
        toRow: (names, item) => changes.loaded(priceRow(item, names)),
      })
    : undefined
  const whole = isPaged ? undefined : useLoad(async () => (await loadWholeCatalogue()).map(changes.loaded), [])
  const rows = computed(() => pages?.rows ?? whole!.value)
  const sorted = ref<Sorting | null>({ key: 'Description', descending: false })
  const chunked = isPaged ? chunkedPrices(changes, () => rows.value) : undefined
  /** Rows that went out at once go on counting as changed, but nothing is lost by leaving them. */
  let lastSent = ''

  /** Asked about once. A retry sends them as they were meant. */
  const meant = new Set<string>()
  async function areMeant() {
    const isNew = (figures: object) => !meant.has(JSON.stringify(figures))
    const [prices, costs] = [changes.newPrices().filter(isNew), changes.newCosts().filter(isNew)]
    const confirm = 'Update All the Same'
    const areAll = await isMeant(
      doubtAbout(prices.filter(isLikelySlip), confirm),
      doubtAboutCosts(costs, confirm),
      await outdatedSpecials(prices, confirm),
    )
    if (areAll) for (const figures of [...prices, ...costs]) meant.add(JSON.stringify(figures))
    return areAll
  }

  const sending = useAction((work: () => Promise<void>) => work())

  async function send(work: () => Promise<void>) {
    await sending.run(async () => {
      if (!(await areMeant())) return
      const { before, edited } = changes.comparable()
      if (before.length) await saveChanges(storedPrices(before, work), before, edited)
      else await work()
    })
    chunked?.recount()
  }

  /** Each price goes out with a cost, and each cost with a price. The one that nobody typed may have changed since. */
  const storedPrices = (listed: ItemPrices[], work: () => Promise<void>) => ({
    async read() {
      const items = await (listed.length > fewItems ? findInCatalogue(listed) : readOneByOne(listed))
      return listed.map((one, index) => changes.storedPrices(one, items[index]))
    },
    async save(current: ItemPrices[], stored: ItemPrices[]) {
      const renewed = changes.renew(current, stored)
      if (renewed) showInfo(`${counted(renewed, 'item')} got another cost or price meanwhile, which stays.`)
      await work()
    },
    rows: { key: ({ plu }: ItemPrices) => plu, name: ({ name }: ItemPrices) => name },
    labels: { cost: 'Cost', price: 'Price' },
  })

  async function sendAtOnce() {
    const items = changes.changedRows(rows.value)
    if (!items.length) return void showWarning('No Items updated')
    const codes = items.map(({ PLU }) => PLU)
    changes.noteSent(codes)
    await dispatch('massUpdatePrices', { items })
    void sendNewPrices((code) => codes.includes(code))
    changes.noteTaken(codes)
    lastSent = JSON.stringify(changes.pending())
  }

  const upload = useAction(async (workbook: File) => {
    const list = await readPriceList(workbook)
    const stored = await loadWholeCatalogue()
    const read = withPresentCosts(list, stored)
    const uploaded = await withMeantCosts(read, stored)
    if (whole) changes.clear()
    const kept = await stillMeant(changes.changedBefore(read, stored))
    const { rows: taken, leftOut, disagreeing } = changes.takeUpload(uploaded, stored, kept)
    if (whole) Object.assign(whole, { value: taken, failure: '' })
    else pages!.show(taken)
    // A price that was changed here since the list was exported would go back to the old one. On top it can be seen.
    sorted.value = { key: 'change', descending: true }
    const known = new Set(stored.map(({ PLU }) => PLU))
    const doubts = [
      { codes: leftOut.filter((code) => !known.has(code)), why: 'Left out, not in the stock list' },
      { codes: leftOut.filter((code) => known.has(code)), why: 'Left out, no cost or price of 0 or more' },
      { codes: disagreeing, why: 'Listed with different figures, the last ones count' },
    ].filter(({ codes }) => codes.length)
    if (doubts.length)
      void throwErr(
        doubts.map(({ codes, why }) => `${why}: ${cutLength(codes.join(', '), 600)}`).join('\n'),
        'Please check the list',
      )
    else showSuccess(`${counted(taken.length, 'row')} read. Nothing is saved before "Update Prices".`)
  })

  const hasUnsent = () => changes.count() > 0 && JSON.stringify(changes.pending()) !== lastSent

  /** What is lost with its page, and the rows that show it; null while that is nothing. */
  function unsent() {
    const typed = changes.typed()
    const codes = new Set(typed.map(([code]) => code))
    return codes.size && hasUnsent() ? { typed, rows: rows.value.filter(({ PLU }) => codes.has(PLU)) } : null
  }

  /** The changed rows stand on top, whichever page of the catalogue they are on. */
  function goOn(left: NonNullable<ReturnType<typeof unsent>>): void {
    changes.takeBack(left.typed)
    sorted.value = { key: 'change', descending: true }
    pages?.show(left.rows)
    void pages?.start()
  }

  return {
    changes,
    pages,
    whole,
    rows,
    sorted,
    upload,
    progress: chunked?.progress,
    sending,
    hasUnsent,
    unsent,
    goOn,
    update: () => send(chunked?.apply ?? sendAtOnce),
    retry: () => send(chunked!.retry),
  }
}

/** More, as an uploaded list changes them, are read with the whole catalogue. */
const fewItems = 50

async function findInCatalogue(listed: ItemPrices[]) {
  const items = new Map((await readCatalogue()).map((item) => [String(item.PLU), item]))
  return listed.map(({ plu }) => items.get(plu))
}

async function readOneByOne(listed: ItemPrices[]) {
  const { ended } = await sendEach(listed, 'Checking prices', ({ plu }) => dispatch('getItemByPLU', plu))
  refuseIfStopped()
  return ended.map((one) => {
    if ('failure' in one) throw one.failure
    return one.result
  })
}

const readCatalogue = () => dispatch('getAllStock', { ...everyItem, limit: 15000 })
async function loadWholeCatalogue() {
  const [items] = await Promise.all([readCatalogue(), requireRates()])
  return items.map((item) => priceRow(item))
}
