import { franchise, getRecord, post, put, subscription } from '@/core/requests/http'
import type { StoreRecord } from '@/core/storage/records'
import { readStore } from '@/core/storage/storeRecords'
import type { StoreMessage } from '@/store/franchise/activity'

export interface MessageSendRequest {
  databases: string[]
  usernames: string[]
  platform: string
  message: string
  /** A PNG or JPEG picture in Base64. */
  image: string
  url: string
}

export async function readStoreById(id: string): Promise<StoreRecord> {
  const record = await getRecord<object>(subscription`customer/getStoreByID/${id}`)
  // The record's `id` is no customer's number. A store without such a number has its messages found by the database.
  const store = readStore({ ...record, id: undefined })
  if (!store.StoreDB) throw new Error('This store has no database.')
  return store
}

export async function markAsRead({ id }: StoreMessage): Promise<void> {
  await put(franchise`messages/mark-as-read/${id}`)
}

export async function sendMessage(message: MessageSendRequest, group?: string): Promise<void> {
  await post(franchise`messages`, message, { query: { group: group || undefined }, books: nameOf(message) })
}

/** Tells a message from others, for the question after a lost answer. */
export const nameOf = ({ databases, usernames, message }: Omit<MessageSendRequest, 'image'>) =>
  `Message to ${[...databases, ...usernames].join()}: ${message}`
