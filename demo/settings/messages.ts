/*
 * Serves the messages that head office sends to stores. One table, kept with the first store,
 * holds a row for each receiver, so a read mark set on one copy leaves the others alone. Posting
 * fans one message out over databases and usernames, and reading filters the same table by store,
 * date and name.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { isWithin, now } from '../world/figures.ts'
import type { World } from '../world/world.ts'

interface Message {
  id: number
  platform: string
  message: string
  database: string
  createdAt: string
  /** Empty for everybody in the store. */
  username: string
  image: string
  url: string
  read: 0 | 1
}

/** What head office tells the stores. Each store and each named employee gets a message of their own. */
export function messageServices({ franchise, subscription, world }: Demo): void {
  // Without a usable limit (missing, zero or not a number) the slice end is undefined and all
  // matches are returned.
  franchise.get('messages', ({ store, query }) =>
    messagesOf(world)
      .where({ database: store.info.StoreDB })
      .filter(({ read, createdAt }) => (query.read !== 'false' || !read) && isWithin(query, createdAt))
      .filter(({ username }) => !query.username || !username || username === query.username)
      .slice(0, Number(query.limit) || undefined),
  )
  franchise.post('messages', ({ query, body: { databases, usernames, ...message } }) => {
    const wholeGroup = world.storeInfos.filter(({ Group }) => Group === query.group).map(({ StoreDB }) => StoreDB)
    // An empty list means everybody: all stores of the group, or one row with a blank username.
    // Two databases and three usernames give six rows.
    for (const database of databases.length ? databases : wholeGroup)
      for (const username of usernames.length ? usernames : [''])
        messagesOf(world).add({ ...message, database, username, createdAt: now(), read: 0 })
    return { success: true }
  })
  franchise.put(
    'messages/mark-as-read/:id',
    ({ params }) => messagesOf(world).change(params.id, { read: 1 }) ?? refuse(404, `There is no message ${params.id}`),
  )
  subscription.get(
    'customer/getStoreByID/:id',
    ({ params }) =>
      world.storeInfos.find(({ id, CustomerID }) => [id, CustomerID].includes(Number(params.id))) ??
      refuse(404, `There is no store ${params.id}`),
  )
}

/**
 * Ids count down from ten times the store id: store 2 gets 20, 19 and 18, with times from 00:05
 * down to 00:03 today. More than six first messages would break the time text. An entry's own
 * fields are spread last and so win over the defaults.
 */
const messagesOf = (world: World) =>
  world.storeOf(undefined).table<Message>('messages', () =>
    world.storeInfos.flatMap(({ id, StoreDB }) =>
      firstMessages.map((message, index) => ({
        id: id * 10 - index,
        platform: 'ZoduzoDevaVureze',
        database: StoreDB,
        createdAt: `${now().slice(0, 10)} 00:0${5 - index}:00`,
        username: '',
        image: '',
        url: '',
        read: 0,
        ...message,
      })),
    ),
  )

/** A PNG picture, as messages carry it: the barcode of a shelf label. */
const labelPicture =
  'iVBORw0KGgoAAAANSUhEUgAAAOYAAABaAQAAAACEGRcYAAAAQklEQVR42mP4jw8wjMqiyn625znPzM/zwZ7nj7Ex8xl+A5sDn/l5Pn+2H5UdlR2VHZUdlR2VHZUdlUWSHW1BESkLAMlZFl25cjW+AAAAAElFTkSuQmCC'

const firstMessages: (Partial<Message> & Pick<Message, 'message'>)[] = [
  { message: 'Bank holiday on Monday: deliveries from the warehouse arrive on Tuesday.' },
  {
    message: 'The new price list for soft drinks is out. Please print your shelf labels before Friday.',
    url: 'tessora.example/prices',
    image: labelPicture,
  },
  { message: 'Please send the signed stock count sheets to head office.', username: 'Chanda', read: 1 },
]
