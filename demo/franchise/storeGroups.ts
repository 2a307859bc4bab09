/*
 * Manages groups of stores and which store belongs to which. Groups and memberships are two tables
 * joined by ids, both kept with one store so that all branches share them. A store counts as
 * ungrouped as long as no membership names it, so adding and removing memberships is all it takes
 * to move it. Store names are looked up when a list is read.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { World } from '../world/world.ts'

/**
 * `reg_group` holds the `Group` of the stores, which keeps the groups of one franchise together.
 */
interface StoreGroup {
  id: number
  franchise_group_name: string
  send_at: string
  main_group: boolean
  price_control: boolean
  invoice: boolean
  reg_group: string
}

/**
 * `store_id` is the `CustomerID` of a store and `group_id` the `id` of a group. A store may have
 * one row at most.
 */
interface Member {
  id: number
  group_id: number
  store_id: number
  debtor_code: string | null
}

/** The registry of store groups: a store is in one of them or in none. */
export function storeGroupServices({ franchise, storeGroups, world }: Demo): void {
  storeGroups.get('Franchise/getAll/:group', ({ params }) => groupsOf(world).where({ reg_group: params.group }))
  // Gives the name under two keys, `store_name` and `StoreName`.
  storeGroups.get('Franchise/getUnGrouped/:group', ({ params }) =>
    world.storeInfos
      .filter(
        ({ Group, CustomerID }) =>
          Group === params.group && membersOf(world).where({ store_id: CustomerID }).length === 0,
      )
      .map(({ CustomerID, StoreName }) => ({ store_id: CustomerID, store_name: StoreName, StoreName })),
  )
  storeGroups.get('Franchise/getByStoreGroup/:group/:name', ({ params }) => {
    // Groups are found by name within their franchise, and the first match is taken. An unknown
    // name gives an empty list instead of an error.
    const [group] = groupsOf(world).where({ reg_group: params.group, franchise_group_name: params.name })
    return group
      ? membersOf(world)
          .where({ group_id: group.id })
          .map((member) => ({
            ...member,
            StoreName: world.storeInfos.find(({ CustomerID }) => CustomerID === member.store_id)?.StoreName,
          }))
      : []
  })
  storeGroups.post('Franchise/Group', ({ body }) => {
    // Refuses a missing name as well as one made of blanks.
    if (!body.franchise_group_name?.trim()) throw refuse(400, 'Group name is required')
    return groupsOf(world).add(body)
  })
  storeGroups.put('Franchise/Group/:id', ({ params, body }) => groupsOf(world).change(params.id, body))
  storeGroups.post('Franchise/Store', ({ body }) => {
    // Keeps a store in one group at a time; to move it, its old membership has to be deleted
    // first.
    if (membersOf(world).where({ store_id: body.store_id }).length)
      throw refuse(409, 'This store is in a group already')
    // The null is only a default: a `debtor_code` in the body comes later and replaces it.
    return membersOf(world).add({ debtor_code: null, ...body })
  })
  // The id is that of the membership, not of the store, which is free for another group
  // afterwards.
  storeGroups.delete('Franchise/Store/:id', ({ params }) => ({ success: Boolean(membersOf(world).remove(params.id)) }))

  franchise.get('franchise_settings/:db/auditFranchiseSettings', () => ({ success: true }))
  franchise.get('franchise_settings/:db', ({ store }) => ({
    storeDB: store.info.StoreDB,
    Group: store.info.Group,
    updateFromMain: true,
    sendAt: 'Retail',
  }))
}

export const groupsOf = (world: World) =>
  world.storeOf(undefined).table<StoreGroup>('storeGroups', () => {
    const { Group } = world.storeInfos[0]!
    return [
      {
        id: 1,
        franchise_group_name: 'Lusaka Shops',
        send_at: 'Retail',
        main_group: true,
        price_control: true,
        invoice: false,
        reg_group: Group,
      },
      {
        id: 2,
        franchise_group_name: 'Copperbelt',
        send_at: 'Price_1',
        main_group: false,
        price_control: false,
        invoice: true,
        reg_group: Group,
      },
    ]
  })

/**
 * Both stores start in group 1, and group 2 starts empty. The store ids must exist as a
 * `CustomerID` in the registry, or the member list shows no name for them.
 */
export const membersOf = (world: World) =>
  world.storeOf(undefined).table<Member>('storeGroupMembers', () => [
    { id: 1, group_id: 1, store_id: 4101, debtor_code: null },
    { id: 2, group_id: 1, store_id: 4102, debtor_code: null },
  ])
