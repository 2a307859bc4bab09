import { computed } from 'vue'
import { useAction, useLoad } from '@/core/kit/load'
import { showInfo, showSuccess, showWarning, throwErr } from '@/core/messages/messages'
import { counted, cutLength } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { sendEach } from '@/shared/batches/sendEach'
import { useCataloguePages, type FlowMode } from '@/shared/catalogueGrid/cataloguePages'
import { dispatch } from '@/store/store'
import { chunkedPrices } from './chunkedPrices'
import { priceChanges } from './priceChanges'
import { priceRow, type PriceRow } from './priceRows'
import { readPriceList } from './requests'

const anyCategory = { Department: null, SubDep: null, Subdep2: null }
const everyItem = { PLU: null, Description: null, ...anyCategory, TaxLabels: null, Made: null, archived: false }

/** The catalogue in `pages`, whose changes go out `chunked`; or the `whole` of it, whose changes go out at once. */
export function usePriceEditor(mode: FlowMode) {
  const changes = priceChanges()
  const isPaged = mode === 'optimized'
  const pages = isPaged
    ? useCataloguePages({ searchDelay: 300, toRow: (names, item) => changes.loaded(priceRow(item, names)) })
    : undefined
  const whole = isPaged ? undefined : useLoad(async () => (await loadWholeCatalogue()).map(changes.loaded), [])
  const rows = computed(() => pages?.rows ?? whole!.value)
  const chunked = isPaged ? chunkedPrices(changes, () => rows.value) : undefined
  /** Rows that went out at once go on counting as changed, but nothing is lost by leaving them. */
  let lastSent = ''

  const sending = useAction((work: () => Promise<void>) => work())

  async function send(work: () => Promise<void>) {
    await sending.run(async () => {
      await renewCosts()
      await work()
    })
    chunked?.recount()
  }

  /** Each price goes out with a cost. Where nobody typed one, a delivery may have changed it since the list was loaded. */
  async function renewCosts() {
    const codes = changes.withLoadedCost()
    if (!codes.length) return
    const { ended } = await sendEach(codes, 'Checking costs', (code) => dispatch('getItemByPLU', code))
    const renewed = ended.filter((one) => {
      if ('failure' in one) throw one.failure
      return one.result && changes.renewCost(one.item, toNumber(one.result.InclCost))
    })
    if (renewed.length) showInfo(`${counted(renewed.length, 'item')} got another cost meanwhile, which stays.`)
  }

  async function sendAtOnce() {
    const items = changes.changedRows(rows.value)
    if (!items.length) return void showWarning('No Items updated')
    changes.noteSent(items.map(({ PLU }) => PLU))
    await dispatch('massUpdatePrices', { items })
    lastSent = JSON.stringify(changes.pending())
  }

  const upload = useAction(async (workbook: File) => {
    const uploaded = await readPriceList(workbook)
    if (whole) changes.clear()
    const { rows: taken, leftOut } = changes.takeUpload(uploaded)
    if (whole) Object.assign(whole, { value: taken, failure: '' })
    else pages!.show(taken)
    if (leftOut.length) void throwErr(cutLength(leftOut.join(', '), 600), 'Left out: no cost or price of 0 or more')
    else showSuccess(`${counted(taken.length, 'row')} read. Nothing is saved before "Update Prices".`)
  })

  return {
    changes,
    pages,
    whole,
    rows,
    upload,
    progress: chunked?.progress,
    sending,
    hasUnsent: () => changes.count() > 0 && JSON.stringify(changes.pending()) !== lastSent,
    update: () => send(chunked?.apply ?? sendAtOnce),
    retry: () => send(chunked!.retry),
  }
}

async function loadWholeCatalogue(): Promise<PriceRow[]> {
  const items = await dispatch('getAllStock', { ...everyItem, limit: 15000 })
  return items.map((item) => priceRow(item))
}
