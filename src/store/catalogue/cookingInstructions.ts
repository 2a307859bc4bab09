/*
 * Reads and changes cooking instructions on the server, one request per action. Each action awaits
 * `storeDB()` and puts the result in its path before it sends anything. The state stays empty, so
 * nothing is kept here: a screen that creates or deletes something has to read again to see it.
 * Ids lead from one step to the next: a link's id finds its groups, and a group's id finds its
 * messages.
 */
import { storeDB } from '@/core/storage/currentSession'
import { del, franchise, get, getList, post } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

type Id = number | string

/** A set of preparation choices that stock items share. */
export interface CookingLink {
  LinkNum: Id
  LinkName: string
}

/** Choices that belong together, such as how well done a steak is. */
export interface CookingGroup {
  /** Id of the group. */
  Group: Id
  GroupName: string
  LinkName?: string
}

/** One choice that the till offers. */
export interface CookingMessage {
  CookingNum: Id
  StockCode: string
  CookingMsg: string
  Qty: number
  Price: number
  Wait: boolean | number
}

/** How an item can be prepared: the choices a till offers when it is sold. */
export const cookingInstructionModule = defineModule({
  state: () => ({}),

  actions: {
    async searchCookingInstructions(_: Context<object>, linkName: string): Promise<CookingLink[]> {
      return getList(franchise`cookingInstruction/${await storeDB()}/searchCookingLinks`, { query: { linkName } })
    },
    async getCookingLinkByItem(_: Context<object>, plu: string): Promise<CookingLink> {
      return get(franchise`cookingInstruction/${await storeDB()}/getLinkNameByItem`, {
        query: { plu },
        expect: 'record',
        orEmpty: true,
      })
    },
    async getCookingGroupsByLink(_: Context<object>, link: Id): Promise<CookingGroup[]> {
      return getList(franchise`cookingInstruction/${await storeDB()}/getGroupsByLink/${link}`)
    },
    // Resolves to nothing, so the caller doesn't learn the new link's id here and has to read the
    // link to get it.
    async createCookingLink(_: Context<object>, link: { linkName: string; plu: string }): Promise<void> {
      await post(franchise`cookingInstruction/${await storeDB()}`, link)
    },
    // The id of the link travels in the body as `link`, whereas `getCookingGroupsByLink` puts it
    // in the path.
    async createCookingGroup(
      _: Context<object>,
      group: { GroupName: string; link: Id; LinkName: string },
    ): Promise<void> {
      await post(franchise`cookingInstruction/${await storeDB()}/createGroup`, group)
    },
    async getGroupMessages(_: Context<object>, group: Id): Promise<CookingMessage[]> {
      return getList(franchise`cookingInstruction/${await storeDB()}/group_messages/${group}`)
    },
    // The type leaves out `CookingNum`, because a message that is yet to be created has no id to
    // give.
    async createMessageInCookingGroup(
      _: Context<object>,
      message: Omit<CookingMessage, 'CookingNum'> & { groupID: Id },
    ): Promise<void> {
      // The whole message is the body, so the group's id goes out twice: in the path and as
      // `groupID`.
      await post(franchise`cookingInstruction/${await storeDB()}/group_messages/${message.groupID}`, message)
    },
    async deleteGroup(_: Context<object>, group: Id): Promise<void> {
      await del(franchise`cookingInstruction/${await storeDB()}/deleteGroup/${group}`)
    },
    async deleteCookingMessage(_: Context<object>, message: Id): Promise<void> {
      await del(franchise`cookingInstruction/${await storeDB()}/deleteMessage/${message}`)
    },
  },
})
