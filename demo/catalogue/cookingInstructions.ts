/*
 * Serves and edits the questions asked about preparing an item. Three tables in each store hang
 * together by number: an item's CookingLink names a link, groups point to that link, and choices
 * point to their group. The franchise routes read and change single levels of this chain, while
 * optionsOf walks it from item to choices and returns one nested answer. Nothing but these numbers
 * joins the tables, so whatever removes a row has to deal with the rows that point to it.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { StoreData } from '../world/world.ts'

interface Link {
  LinkNum: number
  LinkName: string
}

interface Group {
  Group: number
  GroupName: string
  /**
   * The LinkNum of the instruction this group belongs to.
   */
  link: number
  /** Several of its choices can be ticked. */
  confirm?: boolean
}

interface Choice {
  CookingNum: number
  CookingMsg: string
  StockCode: string
  Qty: number
  Price: number
  Wait: boolean
  /**
   * The Group number of the group that offers this choice.
   */
  groupID: number
}

/** How items can be prepared: an instruction has groups, a group has choices. */
export function cookingInstructionServices({ franchise, onlineSales }: Demo): void {
  onlineSales.get('cookinginstruction/:db/:plu', ({ store, params }) => optionsOf(store, params.plu))
  franchise.get('cookingInstruction/:db/searchCookingLinks', ({ store, query }) =>
    links(store).search(query.linkName ?? '', ['LinkName']),
  )
  // An unknown item and an item without an instruction both end in an empty record, not a refusal.
  franchise.get(
    'cookingInstruction/:db/getLinkNameByItem',
    ({ store, query }) => links(store).find(store.stock.find(query.plu)?.StockSetting.CookingLink) ?? {},
  )
  // Path parameters arrive as text, while the rows hold numbers, hence the conversion.
  franchise.get('cookingInstruction/:db/getGroupsByLink/:link', ({ store, params }) =>
    groups(store).where({ link: Number(params.link) }),
  )
  franchise.get('cookingInstruction/:db/group_messages/:group', ({ store, params }) =>
    choices(store).where({ groupID: Number(params.group) }),
  )

  franchise.post('cookingInstruction/:db/createGroup', ({ store, body }) =>
    groups(store).add({ GroupName: named(body.GroupName), link: Number(body.link) }),
  )
  franchise.post('cookingInstruction/:db/group_messages/:group', ({ store, params, body }) => {
    // The group in the path comes last and so wins over a groupID in the body. A blank name is
    // refused before anything is stored.
    const choice = { ...body, CookingMsg: named(body.CookingMsg), groupID: Number(params.group) }
    // Changes the choice with this number if there is one; otherwise the same record is added as a
    // new choice.
    return choices(store).change(body.CookingNum, choice) ?? choices(store).add(choice)
  })
  franchise.post('cookingInstruction/:db', ({ store, body }) => {
    const link = links(store).add({ LinkName: named(body.linkName) })
    // The new instruction is tied to the item at once. With an unknown code it is still created
    // and returned, just tied to nothing.
    const item = store.stock.find(body.plu)
    if (item) item.StockSetting.CookingLink = link.LinkNum
    return link
  })

  franchise.delete('cookingInstruction/:db/deleteGroup/:group', ({ store, params }) => {
    // The choices go along with their group, or they would keep pointing to a number that no
    // longer exists. The path gives text, so the stored number is turned into text to compare.
    choices(store).rows = choices(store).rows.filter(({ groupID }) => String(groupID) !== params.group)
    return groups(store).remove(params.group)
  })
  franchise.delete('cookingInstruction/:db/deleteMessage/:choice', ({ store, params }) =>
    choices(store).remove(params.choice),
  )
}

/** All that can be asked when the item is sold or sent; an empty record for an item that needs no preparation. */
function optionsOf(store: StoreData, plu: unknown) {
  // With the starting rows, a beef item has CookingLink 1 and gets the groups 'How well done',
  // 'Served with', 'Extras' and 'Packing'. A group without choices still appears, with an empty
  // list.
  const link = links(store).find(store.stock.find(plu)?.StockSetting.CookingLink)
  if (!link) return {}
  return {
    name: link.LinkName,
    groups: groups(store)
      .where({ link: link.LinkNum })
      .map(({ Group, GroupName, confirm = false }) => ({
        name: GroupName,
        confirm,
        messages: choices(store)
          .where({ groupID: Group })
          .map(({ CookingNum, CookingMsg, Qty, Price, Wait }) => ({
            CookingNum,
            CookingMsg,
            Qty,
            Price,
            Wait,
            count: 1,
          })),
      })),
  }
}

function named(name: unknown): string {
  // Anything but text, and text of spaces only, is refused with status 400; ' Rare ' is kept as
  // 'Rare'.
  if (typeof name !== 'string' || !name.trim()) throw refuse(400, 'Please enter a name')
  return name.trim()
}

const links = (store: StoreData) =>
  store.table<Link>(
    'cookingLinks',
    () => [
      { LinkNum: 1, LinkName: 'Grilled meat' },
      { LinkNum: 2, LinkName: 'Hot drinks' },
    ],
    'LinkNum',
  )

const groups = (store: StoreData) =>
  store.table<Group>(
    'cookingGroups',
    () => [
      { Group: 1, GroupName: 'How well done', link: 1 },
      { Group: 2, GroupName: 'Served with', link: 1 },
      { Group: 3, GroupName: 'Milk', link: 2 },
      { Group: 4, GroupName: 'Extras', link: 1 },
      { Group: 5, GroupName: 'Packing', link: 1, confirm: true },
    ],
    'Group',
  )

/**
 * The short rows hold message, group and price, and are numbered from 1 by position, so a row put
 * in the middle renumbers those after it. Without 'as const' each row would be a plain array of
 * mixed text and numbers, and the fields would lose their types.
 */
const choices = (store: StoreData) =>
  store.table<Choice>(
    'cookingChoices',
    () =>
      (
        [
          ['Rare', 1, 0],
          ['Medium', 1, 0],
          ['Well done', 1, 0],
          ['Nshima', 2, 0],
          ['Chips', 2, 15],
          ['Fresh milk', 3, 0],
          ['No milk', 3, 0],
          ['Boerewors', 4, 22.5],
          ['Tomato relish', 4, 5],
          ['***DONE***', 4, 0],
          ['Vacuum pack', 5, 4],
          ['Cooler box', 5, 0],
        ] as const
      ).map(([CookingMsg, groupID, Price], index) => ({
        CookingNum: index + 1,
        CookingMsg,
        groupID,
        Price,
        StockCode: '',
        Qty: 1,
        Wait: CookingMsg === 'Boerewors',
      })),
    'CookingNum',
  )
