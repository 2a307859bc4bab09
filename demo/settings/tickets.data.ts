/*
 * Builds the starting data of the support desk: tickets, notes and files, all derived from one
 * list of stories. Tickets come first, spread over the stores; notes and files are then made from
 * the ticket rows and find their story again through its title. The three tables lie with one
 * store, and dates are counted from the moment the tickets are made.
 */
import { subDays, subHours } from 'date-fns'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import { pdfText } from '../printout.ts'
import type { Table } from '../world/table.ts'
import type { World } from '../world/world.ts'

export interface Ticket {
  id: number
  title: string
  description: string
  type: string
  platform: string
  allStores: boolean
  customerContact: string
  contactName: string
  contactPosition: string
  store: string
  storeDB: string
  status: string
  category: string
  subCategory: string
  /**
   * Full name of somebody in supportStaff, or empty while nobody has the ticket. The starting
   * notes find their author through this name.
   */
  assignedTo: string
  createdDate: string
  dueDate: string
}

export interface TicketNote {
  id: number
  ticketid: number
  Note: string
  internal: boolean
  /**
   * Id of the note that this one answers; 0 marks a note at the top of the thread.
   */
  replyTo: number
  /** Missing for what a store wrote. */
  createduser: object | null
  employee: number | null
  createdDate: string
}

export interface TicketFile {
  id: number
  ticket: number
  name: string
  type: string
  attached_by: string
  attachment: string
}

/**
 * The order matters: a story's place modulo three picks the person. Full names must differ,
 * because the author of a note is looked up by name.
 */
export const supportStaff = [
  { id: 1, username: 'Thandiwe', firstName: 'Thandiwe', lastName: 'Gondwe' },
  { id: 2, username: 'Musonda', firstName: 'Musonda', lastName: 'Hachipuka' },
  { id: 3, username: 'Peter', firstName: 'Peter', lastName: 'Sichone' },
]

interface Story {
  /**
   * Must be unique among the stories, since notes and files are tied to a ticket by it.
   */
  title: string
  description: string
  type?: string
  category: string
  subCategory: string
  /**
   * Counted back from now. At 0 nobody is assigned, and without closedAfter the ticket is OPEN.
   */
  daysAgo: number
  /** How long it took; open without it. */
  closedAfter?: number
  notes?: Written[]
  files?: Pick<TicketFile, 'name' | 'type' | 'attachment'>[]
}

interface Written {
  /** "internal" is the desk among its own people; "manager" is the store, under an employee's name. */
  by: 'store' | 'manager' | 'desk' | 'internal'
  text: string
  /** Place of the note that it answers. */
  answers?: number
}

const manager = { id: '102', Username: 'Chanda', Name: 'Chanda', Surname: 'Mwale' }

/**
 * The place in this list decides the ticket number, the assignee and which stores get the story,
 * so moving an entry changes all three. It runs from new to old, which gives newer stories the
 * higher numbers. Attachments go through btoa, which throws on characters above U+00FF.
 */
const stories: Story[] = [
  {
    title: 'Till 2 prints the receipt twice',
    description: 'Since this morning every sale prints two receipts.',
    category: 'Hardware',
    subCategory: 'Receipt printer',
    daysAgo: 0,
  },
  {
    title: 'Scale labels show the old price',
    description: '<p>Beef mince was repriced yesterday, the scale still prints the <b>old price</b>.</p>',
    category: 'Stock',
    subCategory: 'Scales',
    daysAgo: 1,
    notes: [
      { by: 'manager', text: 'We changed the price at 16:00.' },
      {
        by: 'desk',
        text: '<p>Please try this:</p><ol><li>Open the item and check its <b>scale code</b>.</li><li>Send the prices to the scale <i>again</i>.</li></ol><p>The scale should then log:</p><pre>PLU 2028 updated</pre>',
      },
      { by: 'internal', text: 'Seen at two other shops after the last update.' },
      { by: 'store', text: 'Done. The deli scale is right now, the butchery scale is not.', answers: 1 },
      { by: 'internal', text: 'That one still runs the old firmware.', answers: 3 },
      {
        by: 'desk',
        text: '<p>Thank you. We will call before opening time tomorrow.</p><ul data-checked="true"><li>Deli scale</li></ul><ul data-checked="false"><li>Butchery scale</li></ul>',
        answers: 3,
      },
    ],
    files: [
      { name: 'Scale label', type: 'application/pdf', attachment: btoa(pdfText(['Beef mince', 'K 89.00 per kg'])) },
      { name: 'New prices', type: 'text/csv', attachment: btoa('Item,Price\nBeef mince,94.00\n') },
    ],
  },
  {
    title: 'Invoice 10214 did not reach the revenue authority',
    description: 'The customer needs the fiscal number today.',
    category: 'Fiscal',
    subCategory: 'Smart Invoice',
    daysAgo: 2,
    notes: [
      { by: 'store', text: 'It is urgent, the customer is waiting.' },
      { by: 'desk', text: 'The portal was down between 9 and 11. You can send the invoice again now.', answers: 0 },
    ],
  },
  {
    title: 'Second back-office computer',
    description: 'We need the back office on a second computer in the store room.',
    type: 'calloutRequest',
    category: 'Installation',
    subCategory: 'New device',
    daysAgo: 4,
    notes: [{ by: 'store', text: 'Any day after 14:00 is fine.' }],
  },
  {
    title: 'Card payments missing from the cash-up',
    description: 'Declared and expected differ by the card total.',
    category: 'Finance',
    subCategory: 'Cash-up',
    daysAgo: 9,
    closedAfter: 2,
    notes: [
      { by: 'store', text: 'It happens on till 1 only.' },
      { by: 'desk', text: 'The card tender was switched off there. It is on again.' },
      { by: 'store', text: 'Works, thank you.', answers: 1 },
    ],
  },
  {
    title: 'Report of slow-moving stock',
    description: 'Could there be a report of items not sold for 60 days?',
    type: 'featureRequest',
    category: 'Reports',
    subCategory: 'Stock',
    daysAgo: 16,
  },
  {
    title: 'New cashier cannot sign in',
    description: 'The PIN is refused.',
    category: 'Users',
    subCategory: 'Sign-in',
    daysAgo: 23,
    closedAfter: 1,
    notes: [{ by: 'desk', text: 'Her PIN was typed with a blank behind it. Please set it anew.' }],
  },
  {
    title: 'Subscription invoice for October',
    description: 'Please send the invoice once more.',
    type: 'billing',
    category: 'Billing',
    subCategory: 'Subscription',
    daysAgo: 37,
    closedAfter: 1,
  },
  {
    title: 'Training for the stock take',
    description: 'Two new storemen need an hour before the year-end count.',
    type: 'consultation',
    category: 'Training',
    subCategory: 'Stock take',
    daysAgo: 52,
    closedAfter: 6,
  },
  {
    title: 'Barcode scanner types a letter first',
    description: 'Every code begins with "a".',
    category: 'Hardware',
    subCategory: 'Scanner',
    daysAgo: 70,
    closedAfter: 3,
    notes: [
      { by: 'desk', text: 'Scan the reset sheet that came with it, then try again.' },
      { by: 'store', text: 'That was it.', answers: 0 },
    ],
  },
]

/** The support desk keeps one list for all its customers. */
export const ticketsOf = ({ world }: { world: World }): Table<Ticket> =>
  desk(world).table<Ticket>('tickets', () =>
    [...world.stores.values()].flatMap(({ info }, store) =>
      stories
        .filter((_, index) => store === 0 || index % 4 === store)
        .map((story) => {
          // The hours set copies of one story apart: the store at place 2 raised it two hours
          // before the first store did.
          const raised = subHours(subDays(new Date(), story.daysAgo), store)
          // A story without a type counts as an error. Its place is looked up with indexOf below,
          // because the filter has shifted the index.
          const { title, description, type = 'error', category, subCategory, daysAgo, closedAfter } = story
          // The first store gets all stories, the next three every fourth, later ones none. The
          // scale story, at place 1, becomes 7000 + 100 - 10 + 0 = 7090 in the first store and
          // 7091 in the second. closedAfter closes a ticket just by being there; its value is not
          // used. The due date lies three days after the ticket was raised, as subDays with -3
          // adds days.
          return {
            id: 7000 + stories.length * 10 - stories.indexOf(story) * 10 + store,
            title,
            description,
            type,
            category,
            subCategory,
            platform: 'Zoduzo DevaVureze',
            allStores: false,
            customerContact: info.cell,
            contactName: 'Chanda',
            contactPosition: 'Manager',
            store: info.StoreName,
            storeDB: info.StoreDB,
            status: closedAfter !== undefined ? 'CLOSED' : daysAgo < 1 ? 'OPEN' : 'IN PROGRESS',
            assignedTo: daysAgo < 1 ? '' : nameOf(supportStaff[stories.indexOf(story) % supportStaff.length]!),
            createdDate: toDateTimeText(raised),
            dueDate: toDateTimeText(subDays(raised, -3)),
          }
        }),
    ),
  )

/**
 * Ticket 7090 gets the notes 70900 to 70905, and an answer to place 1 gets replyTo 70901. The
 * numbering has room for ten notes a ticket; an eleventh would run into the next ticket's range.
 */
export const ticketNotesOf = ({ world }: { world: World }): Table<TicketNote> =>
  desk(world).table<TicketNote>('ticketNotes', () =>
    ticketsOf({ world }).rows.flatMap((ticket) =>
      (storyOf(ticket)?.notes ?? []).map(({ by, text, answers }, index) => {
        const member = supportStaff.find((member) => nameOf(member) === ticket.assignedTo) ?? null
        // The writer's role picks the author: null for the store, the manager, or the assigned
        // member for both kinds of desk note. The blank in the ticket's date becomes a T so that
        // Date reads it as local time. The first note follows one hour after the ticket, the
        // second two, which keeps the thread in order.
        return {
          id: ticket.id * 10 + index,
          ticketid: ticket.id,
          Note: text,
          internal: by === 'internal',
          replyTo: answers === undefined ? 0 : ticket.id * 10 + answers,
          employee: null,
          createduser: { store: null, manager, desk: member, internal: member }[by],
          createdDate: toDateTimeText(subHours(new Date(ticket.createdDate.replace(' ', 'T')), -1 - index)),
        }
      }),
    ),
  )

/**
 * File ids are made like note ids, so 70900 exists in both tables and means something only
 * together with its table.
 */
export const ticketFilesOf = ({ world }: { world: World }): Table<TicketFile> =>
  desk(world).table<TicketFile>('ticketFiles', () =>
    ticketsOf({ world }).rows.flatMap((ticket) =>
      (storyOf(ticket)?.files ?? []).map((file, index) => ({
        ...file,
        id: ticket.id * 10 + index,
        ticket: ticket.id,
        attached_by: `${ticket.contactName} (Staff)`,
      })),
    ),
  )

/**
 * Undefined for a title that is in no story; the callers then make no notes or files.
 */
const storyOf = (ticket: Ticket) => stories.find(({ title }) => title === ticket.title)
/** The desk's tables lie with the first store: they belong to none. */
const desk = (world: World) => world.storeOf(undefined)
const nameOf = ({ firstName, lastName }: { firstName: string; lastName: string }) => `${firstName} ${lastName}`
