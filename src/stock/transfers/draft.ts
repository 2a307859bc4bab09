import { watch } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { isUnconfirmed, quietly } from '@/core/failures/errorHandler'
import { saveChanges } from '@/core/kit/record/record'
import { addressValue } from '@/core/navigation/links/address'
import { goTo, returnTo } from '@/core/navigation/router'
import { stillOpen } from '@/core/requests/stillOpen'
import { stored } from '@/core/storage/stored'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readTransferLines } from '@/store/stockWork/stockTransfer'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'
import { commit, dispatch, getters } from '@/store/store'
import { keepLines, takeKeptLines } from './keptLines'
import { optionsOf } from './lines'
import { readStockOnHand } from './stockOnHand'

/** The transfer that is being composed. Every screen on the way carries all of it in its address. */
export type Draft = {
  /** `CustomerID` of the receiving store. */
  storeID: string | number
  /** A new transfer has none. */
  documentNumber?: string | number
  /** What a saved one is called. */
  description?: string
  /** A sent transfer is on its way, so it can only be updated, under the edit lock of `stockSentId`. */
  source?: 'sent'
  stockSentId?: string | number
}

export function draftInAddress(): Draft {
  const draft = {
    storeID: addressValue('storeID'),
    documentNumber: addressValue('documentNumber') || undefined,
    description: addressValue('description') || undefined,
  }
  return addressValue('source') === 'sent'
    ? { ...draft, source: 'sent', stockSentId: addressValue('stockSentId') }
    : draft
}

/** The other screens of the back office name no receiving store. */
export function isScreenOf({ storeID, documentNumber = '' }: Draft, { query }: RouteLocationNormalized): boolean {
  return query.storeID === String(storeID) && (query.documentNumber ?? '') === String(documentNumber)
}

/** Which transfer the working list is for. An older address in the browser's history may name another one. */
let ownerOfList = ''
/** The working list as the service holds it. */
let storedLines: NewTransferLine[] = []
const ownerKey = ({ storeID, documentNumber }: Draft) =>
  `${getters.getCurrentStore?.StoreDB} ${storeID} ${documentNumber ?? ''}`

/** Stored transfers that were sent from here: their addresses stay in the browser's history. */
const sentDocuments = () => stored.sentTransfers.read<string[]>() ?? []
const documentKey = ({ documentNumber }: Draft) => `${getters.getCurrentStore?.StoreDB} ${documentNumber}`
const withoutDocument = (draft: Draft) => sentDocuments().filter((key) => key !== documentKey(draft))

/** Begins with an empty working list; a stored transfer then loads its lines. */
export async function openDraft(draft: Draft): Promise<void> {
  // A rejected transfer may be sent again.
  if (draft.source !== 'sent') stored.sentTransfers.write(withoutDocument(draft))
  ownerOfList = ''
  commit('clearItemsToSend')
  commit('clearSendingItem')
  await goTo({ name: 'transfer-items', query: draft })
}

export const returnToDraft = (draft: Draft) => returnTo({ name: 'transfer-items', query: draft })

/** Makes the working list this transfer's: what was composed for it stays, and a stored one is loaded once. */
export async function holdLines(draft: Draft): Promise<void> {
  const key = ownerKey(draft)
  if (draft.source !== 'sent' && sentDocuments().includes(documentKey(draft)))
    throw new Error(`Transfer ${draft.documentNumber} has been sent already.`)
  if (holdsLinesOf(draft) && ownerOfList === key) return
  commit('clearItemsToSend')
  ownerOfList = ''
  const kept = await takeKeptLines(key, draft.source === 'sent')
  // Whoever closed the question is asked again when the transfer is opened the next time.
  if (kept === undefined) return
  if (kept) commit('setLoadedTransfer', { documentNumber: draft.documentNumber ?? null, lines: kept.lines })
  else if (draft.documentNumber) await dispatch('getItemsByDocumentNumber', draft.documentNumber)
  storedLines = kept?.storedLines ?? JSON.parse(JSON.stringify(getters.getItemsToSend))
  mayBeSent = Boolean(kept?.mayBeSent)
  ownerOfList = key
  keep()
  readStockOnHand(draft)
}

let mayBeSent = false

function keep(): void {
  const lines = getters.getItemsToSend
  const isUnsaved = ownerOfList && lines.length && inWords(lines) !== inWords(storedLines)
  keepLines(ownerOfList, isUnsaved ? { lines, storedLines, mayBeSent } : null)
}
watch(() => getters.getItemsToSend, keep, { deep: true })

/** Should the page be dropped meanwhile, or no answer come, the lines may have gone out. */
export async function whileSending<Result>(send: () => Promise<Result>): Promise<Result> {
  mayBeSent = true
  keep()
  try {
    return await send()
  } catch (failure) {
    mayBeSent = isUnconfirmed(failure)
    keep()
    throw failure
  }
}

/**
 * For a stored transfer, before it goes out: the working list takes in what others have made of it since it was read. True
 * when that shows lines which nobody here has seen.
 */
export async function takeNews(draft: Draft): Promise<boolean> {
  const { documentNumber } = draft
  if (!documentNumber) return false
  const shown = getters.getItemsToSend
  const transfer = {
    read: () => readUnsent({ ...draft, documentNumber }),
    async save(lines: NewTransferLine[], stored: NewTransferLine[]) {
      const isNew = inWords(lines) !== inWords(shown)
      if (isNew) {
        commit('setChangedTransfer', lines)
        readStockOnHand(draft)
      }
      storedLines = stored
      return isNew
    },
    rows: {
      key: ({ Plu }: NewTransferLine) => Plu,
      name: ({ Description }: NewTransferLine) => Description,
      text: lineInWords,
    },
  }
  return saveChanges<NewTransferLine[], boolean>(transfer, storedLines, shown)
}

/** Its lines, unless somebody else has deleted or sent it. Both are asked at once, so that the user waits for one answer. */
async function readUnsent({ documentNumber, source }: Draft & { documentNumber: string | number }) {
  const sending = source === 'sent' ? undefined : quietly(dispatch('getNotReceived'))
  const [lines] = await stillOpen(
    Promise.all([readTransferLines(documentNumber), sending]),
    ([{ length }, onTheirWay]) => {
      const sent = onTheirWay?.find(({ DocumentNumber }) => String(DocumentNumber) === String(documentNumber))
      if (sent) return phrase`Transfer ${documentNumber} has been sent already, by ${sent.User}.`
      return (
        storedLines.length > 0 &&
        !length &&
        `Transfer ${documentNumber} has no lines any more: somebody else may have deleted it.`
      )
    },
  )
  return lines
}

/**
 * For whoever leaves a transfer and comes back to it: others may have changed it meanwhile, so it is read again. Unsaved
 * lines wait for them, unless the transfer was sent, since its edit lock is gone.
 */
export function forgetOnLeaving(draft: Draft): void {
  if (draft.source === 'sent' || !hasUnsavedLines(draft)) ownerOfList = ''
  keepLines('', null)
}

export function hasUnsavedLines(draft: Draft): boolean {
  const lines = getters.getItemsToSend
  return ownerOfList === ownerKey(draft) && lines.length > 0 && inWords(lines) !== inWords(storedLines)
}

export function holdsLinesOf({ documentNumber }: Draft): boolean {
  return String(getters.getLoadedTransferNumber ?? '') === String(documentNumber ?? '')
}

/** Answers the number of the transfer's document, 0 where the service names none. */
export async function sendDraft(draft: Draft): Promise<string | number> {
  const { storeID, documentNumber: saleNum } = draft
  const documentNumber = await whileSending(() => dispatch('transferStock', { storeID, saleNum }))
  if (saleNum) stored.sentTransfers.write([...withoutDocument(draft), documentKey(draft)])
  return documentNumber
}

export const inWords = (lines: readonly NewTransferLine[]) =>
  lines.map((line) => `${line.Plu}: ${lineInWords(line)}`).join('\n')

/** Nothing else of a line can be changed here. */
const lineInWords = (line: NewTransferLine) =>
  [toNumber(line.sendQty), ...optionsOf(line).map(({ count, CookingMsg }) => `${count} ${CookingMsg}`)].join(', ')
