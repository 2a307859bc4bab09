import { storeDB } from '@/core/storage/currentSession'
import { tellFailure } from '@/core/failures/errorHandler'
import { serviceAddress } from '@/core/requests/addresses'
import { snapshot } from '@/core/values/shapes'
import type { LabelPrintOutcome } from '@/core/hosts/bridges'
import { openFile } from '@/core/hosts/files'
import { backOffice, get, onlinePrinting, post, postForFile, printing } from '@/core/requests/http'
import { showWarning } from '@/core/messages/messages'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { withSavedLayout } from './labelLayout'
import type { LabelLayoutField } from '@/store/settings/settings'
import type { ItemCode, StockItemRecord } from './stockItem'
import type { Context } from '@/store/store'

export interface LabelPlace {
  size?: number | null
  x?: number | null
  y?: number | null
}

export interface LabelLine extends LabelPlace {
  type?: string
  value?: unknown
}

/** One label as printers take it. */
export interface LabelPrintData {
  labelWidth: unknown
  labelHeight: unknown
  labelline: LabelLine[]
  LabNum: unknown
}

/** How a printer wants its labels. */
export interface LabelPrinterProfile {
  mode?: string
  fitMode?: string
  paperWidthMm?: number
  transport?: string
  cutAfterPrint?: boolean
}

/** How printing through the desktop shell ended. */
export interface LabelPrintResult {
  success: boolean
  data: unknown
  message: string
  /** Why this workstation can't print labels. */
  code?: string
}

interface ServerLabel {
  LabelWidth: unknown
  LabelHeight: unknown
  LabNum: unknown
  labelline: { Type?: string; X?: number; Y?: number; Size?: number; Value?: unknown }[]
}

type Labels = LabelPrintData | LabelPrintData[] | null | undefined

interface State {
  /** Places of label fields saved since the page was loaded, by the field's type. */
  labelFieldOverrides: Record<string, LabelPlace>
}

const printPatience = 20_000
const unavailable = [
  'UNSUPPORTED_ON_LINUX',
  'LINUX_BACKEND_MISSING',
  'PRINTER_MODULE_UNAVAILABLE',
  'PRINTER_SERVICE_UNAVAILABLE',
  'UNSUPPORTED_PLATFORM',
]
const disabledHere = 'Label printing is disabled on this platform.'

/** Shelf labels, and the prices on the weighing scale. */
export const stockLabelsModule = defineModule({
  state: (): State => ({ labelFieldOverrides: {} }),

  getters: {
    /** The layout is the store's: it is the same for every item. */
    getLabelFieldOverrides: (state: State) => (_plu?: ItemCode) => state.labelFieldOverrides,
  },

  mutations: {
    SET_LABEL_FIELD_OVERRIDE(state: State, { type, size, x, y }: LabelPlace & { type?: string }) {
      if (type) state.labelFieldOverrides[type] = { size, x, y }
    },
    /** What the services list as it was saved is theirs from then on: another workstation may move it. */
    DROP_LISTED_OVERRIDES({ labelFieldOverrides: overrides }: State, listed: LabelLayoutField[]) {
      for (const { type, size, x, y } of listed) {
        const saved = overrides[type]
        if (saved && saved.size === size && saved.x === x && saved.y === y) delete overrides[type]
      }
    },
  },

  actions: {
    /** Prints an item's label the way the store has laid it out. */
    async getLabelPrintData({ dispatch, getters }: Context<State>, request: LabelRequest): Promise<unknown> {
      const { plu, copies, printer, profile } = request
      const reply = await get<ServerLabel | ServerLabel[] | null>(
        backOffice`stockUtils/${await storeDB()}/getLabelPrintData`,
        {
          query: { plu, copies },
        },
      )
      const labels = Array.isArray(reply) ? reply.map(printable) : reply && printable(reply)
      const printData = await laidOut(labels, () => dispatch('labelApi'), getters.getLabelFieldOverrides(plu))
      return dispatch('printLabels', { printer, profile, printData })
    },

    async printLabels(_: Context<State>, { printer, printData, profile }: LabelPrintRequest): Promise<unknown> {
      if (!window.hardwareIPC?.printLabel) return post(onlinePrinting`printing/label/${printer}`, printData)
      return printInShell(
        printer,
        printData,
        profile ?? ((await Storage.getLabelPrinterProfile(printer)) as LabelPrinterProfile | null),
      )
    },

    /** A field that was just saved takes effect at once, though the services may still send its old place. */
    async setLabelFieldOverride({ commit }: Context<State>, field: LabelPlace & { type?: string }): Promise<void> {
      commit('SET_LABEL_FIELD_OVERRIDE', field)
    },

    /** A PDF with the shelf labels of these items. */
    async exportStockItems(_: Context<State>, codes: ItemCode[]): Promise<void> {
      const labels = await postForFile(printing`Stock/${await storeDB()}/generateLabels`, codes, {
        headers: { Accept: 'application/pdf' },
      })
      await openFile({ data: labels.data, headers: { 'content-type': 'application/pdf' } }, 'stock_labels.pdf', {
        saveDirect: true,
        openAfterSave: true,
      })
    },

    async sendPriceToScale(_: Context<State>, items: StockItemRecord[]): Promise<unknown> {
      if (!window.hardwareIPC?.scaleSaveProduct)
        throw new Error('Scale IPC handler is not available in this environment')
      const reply = await unlessStopped(
        window.hardwareIPC.scaleSaveProduct({
          items: snapshot(items),
          storeDB: await storeDB(),
          serverApi: serviceAddress('serverApi') || undefined,
        }),
      )
      if (!reply?.ok) throw new Error(reply?.error || 'Scale integration failed')
      return reply
    },
  },
})

interface LabelRequest {
  plu: ItemCode
  copies: number
  printer: string
  profile?: LabelPrinterProfile | null
}

interface LabelPrintRequest {
  printer: string
  printData: Labels
  profile?: LabelPrinterProfile | null
}

function printable({ LabelWidth, LabelHeight, LabNum, labelline }: ServerLabel): LabelPrintData {
  const lines = Array.isArray(labelline)
    ? labelline.map(({ Type, X, Y, Size, Value }) => ({ type: Type, x: X, y: Y, size: Size, value: Value }))
    : labelline
  return { labelWidth: LabelWidth, labelHeight: LabelHeight, labelline: lines, LabNum }
}

/** A layout that can't be read never keeps a label from being printed. */
async function laidOut(
  labels: Labels,
  readLayout: () => Promise<LabelLayoutField[] | null>,
  overrides: Record<string, LabelPlace>,
): Promise<Labels> {
  try {
    const saved = await readLayout()
    if (!labels || !saved?.length) return labels
    return Array.isArray(labels)
      ? labels.map((label) => withSavedLayout(label, saved, overrides))
      : withSavedLayout(labels, saved, overrides)
  } catch (error) {
    tellFailure(error, 'Labels are printed without the saved layout')
    return labels
  }
}

/** The shell takes plain data only, while a screen's records are reactive. */
async function printInShell(
  printer: string,
  printData: Labels,
  profile: LabelPrinterProfile | null,
): Promise<LabelPrintResult> {
  const reply = await inTime(
    unlessStopped(window.hardwareIPC!.printLabel!(printer, snapshot(printData!), snapshot(profile)).catch(refusalOf)),
  )
  const { success, summary, code = '', warning, error } = reply
  if (success) {
    if (warning) showWarning(warning)
    return { success: true, data: reply, message: `Successfully printed ${summary?.successful} label(s)` }
  }
  if (unavailable.includes(code) || code === 'PRINT_TIMEOUT') {
    const message = warning || error || disabledHere
    showWarning(message)
    return { success: false, data: reply, message, code }
  }
  if (warning || error) showWarning((warning || error)!)
  throw Object.assign(new Error(error || summary?.error || 'Label printing failed'), { response: { data: reply } })
}

/** The shell may refuse by throwing; its reply is then attached to the error. */
function refusalOf(failure: { response?: { data?: LabelPrintOutcome } }): LabelPrintOutcome {
  const { error, code = '' } = failure.response?.data ?? {}
  if (!unavailable.includes(code)) throw failure
  return { ...failure.response!.data, success: false, warning: undefined, error: error || disabledHere }
}

function inTime<Result>(work: Promise<Result>): Promise<Result> {
  let timer = 0
  const late = new Promise<never>((_, reject) => {
    timer = window.setTimeout(
      () => reject(new Error(`Label print timed out after ${printPatience / 1000}s`)),
      printPatience,
    )
  })
  return Promise.race([work, late]).finally(() => window.clearTimeout(timer))
}
