import { shallowRef } from 'vue'
import type { StoreRecord } from '@/core/storage/records'

/** One choice for every store list of the franchise manager's landing, which empties it when it opens. */
export const chosenStore = shallowRef<StoreRecord | null>(null)
