/*
 * Checks RecordList from the outside: a test mounts it with rows, columns and options, presses or
 * types, and reads the cells, the footer, the emitted events or the element that has the keyboard.
 * Where the rows, the search or the page have to change while the list stays mounted, they come
 * from a reactive object or through setProps. Writing a file is mocked, so an export is judged by
 * the rows handed over and by the toasts. The second half shares four invoices, which its helper
 * makes anew for each mount.
 */
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { h, reactive } from 'vue'
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { createWidgets } from '@/core/app/vuetify'
import { toasts } from '@/core/messages/toasts'
import { toNumber } from '@/core/values/numbers'
import type { ListColumn } from './listColumns'
import type { ListOptions } from './listProps'
import { missingDecimals } from './parts/columnLayout'
import { exportRows } from './exports'
import RecordList from './RecordList.vue'

// Vitest moves this above the imports, so the list itself also gets the mocked exportRows. It
// writes no file and answers with what a test tells it to.
vi.mock('./exports')

/**
 * Several lists are attached to the document. One left behind would keep its fields and the
 * keyboard there for the next test.
 */
const global = { plugins: [createWidgets()] }
enableAutoUnmount(afterEach)

const columns: ListColumn<(typeof rows)[number]>[] = [
  { key: 'code', label: 'Code' },
  { key: 'name', label: 'Name' },
]
/**
 * The codes count from 1: a search for "flour" finds 1 and 2, and Bath Soap, code 3, is the row it
 * hides.
 */
const rows = ['Cake Flour', 'Bread Flour', 'Bath Soap'].map((name, index) => ({ code: index + 1, name }))

/** What "Select all" makes of a selection while the list shows the two kinds of flour. */
it.each([
  ['adds the rows found', [3], [3, 1, 2]],
  ['takes only them away again', [3, 1, 2], [3]],
])('"Select all" %s', async (_what, before, after) => {
  const list = mount(RecordList<(typeof rows)[number]>, {
    props: {
      rows,
      columns,
      rowKey: 'code',
      isSelectable: true,
      isPaged: false,
      search: 'flour',
      selected: before,
    },
    global,
  })
  await list.find('[aria-label="Select All"]').trigger('change')
  // One event with one argument, the whole new selection. Code 3 is hidden by the search and has
  // to survive both ways, since nobody can see that it would be lost.
  expect(list.emitted('update:selected')).toEqual([[after]])
})

it('the keyboard goes on from the next row when its button goes with a row, else from the top of the screen', async () => {
  const shown = reactive({ rows, selected: [1] })
  const remove = { label: 'Remove', run: () => undefined }
  const screen = mount(
    () =>
      h('main', { class: 'v-main' }, [
        h('h1', { tabindex: -1 }),
        shown.selected.length ? h('button', { id: 'archive' }) : null,
        h(RecordList<(typeof rows)[number]>, { rows: shown.rows, columns, rowKey: 'code', actions: [remove] }),
      ]),
    { attachTo: document.body, global },
  )
  const focus = (selector: string) => screen.get<HTMLElement>(selector).element.focus()

  focus('[aria-label="Remove 2"]')
  // The focused button goes with row 2. Its action does nothing here, so this stands for any way
  // in which a row can leave the list.
  shown.rows = rows.filter(({ code }) => code !== 2)
  await expect.poll(() => document.activeElement?.closest('tr')?.textContent).toContain('Bath Soap')

  focus('#archive')
  // This button stands outside the list and has no next row, so the heading gets the keyboard. It
  // can take it only because of its tabindex of -1.
  shown.selected = []
  await expect.poll(() => document.activeElement?.tagName).toBe('H1')
})

it('a row that goes with its button leaves the one that takes its place on its own page', async () => {
  // Wages have the codes 0, 5 and 10, so the search shows three of twelve rows. Without code 5
  // there are eleven, of which ten fill the first page and one is left for the second.
  const names = Array.from({ length: 12 }, (_, index) => ({ code: index, name: index % 5 ? 'Rent' : 'Wages' }))
  const shown = reactive({ rows: names, search: 'wages', page: 1 })
  const remove = { label: 'Remove', run: ({ code }: (typeof rows)[number]) => drop(code) }
  const drop = (code: number) => void (shown.rows = shown.rows.filter((row) => row.code !== code))
  const actions = [remove]
  // Spreading the reactive object inside the render function reads all its fields, so a change to
  // the rows, the search or the page draws the list again.
  const screen = mount(() => h(RecordList<(typeof rows)[number]>, { ...shown, columns, actions }), {
    attachTo: document.body,
    global,
  })
  const button = screen.get<HTMLElement>('[aria-label="Remove 5"]')
  button.element.focus()
  await button.trigger('click')
  await flushPromises()
  shown.search = ''
  await flushPromises()
  shown.page = 2
  await flushPromises()
  expect(screen.findAll('[data-row]')).toHaveLength(1)
})

it.each([
  ['goes into its only field', 'Count', ['Count']],
  ['goes nowhere where it could be the cost as well as the price', 'Bread Flour', ['Cost', 'Price']],
])('a figure typed on a row %s', async (_what, place, fields) => {
  const list = mount(RecordList<(typeof rows)[number]>, {
    props: { rows, columns, rowKey: 'code' },
    slots: { 'cell-code': () => fields.map((label) => h('input', { 'aria-label': label })) },
    attachTo: document.body,
    global,
  })
  const row = list.findAll<HTMLElement>('[data-row]')[1]!
  row.element.focus()
  await row.trigger('keydown', { key: '5' })
  const focused = document.activeElement!
  // An element contains itself, so this also holds when the keyboard has stayed on the row.
  expect(row.element.contains(focused)).toBe(true)
  // A field answers with its label, and the row with the name it holds, as inputs add no text.
  // "Bread Flour" therefore means that no field was chosen.
  expect(focused.getAttribute('aria-label') ?? focused.textContent).toBe(place)
})

it('takes the rows of the service for the page asked for, and counts all it has', async () => {
  // With a total, the rows are already those of page 2. Cutting them again by the page size of 2
  // would skip the single row and show an empty page.
  const list = mount(RecordList<(typeof rows)[number]>, {
    props: { rows: rows.slice(2), columns, rowKey: 'code', total: 3, page: 2, pageSizes: [2] },
    global,
  })
  expect(list.find('tbody').text()).toContain('Bath Soap')
  expect(list.find('footer').text()).toContain('Showing 3 - 3 of 3')
  await list
    .findAll('button')
    .find((button) => button.text() === 'Prev')!
    .trigger('click')
  expect(list.emitted('update:page')).toEqual([[1]])
})

describe.each([['code' as const], [undefined]])('on the third of its pages, with the key %s, a list', (rowKey) => {
  // Banda has the codes 1, 3 and 5, Mutinta 2, 4 and 6. With two rows to a page, the third page
  // begins with code 5.
  const floats = Array.from({ length: 6 }, (_, place) => ({ code: place + 1, name: place % 2 ? 'Mutinta' : 'Banda' }))
  it.each([
    [
      'begins at its top where another search finds others',
      floats.filter(({ name }) => name === 'Mutinta'),
      'Mutinta',
      1,
    ],
    [
      'stays there when it is read again after a correction',
      floats.map((row) => ({ ...row, name: row.code === 5 ? 'Zulu' : row.name })),
      'Zulu',
      3,
    ],
    ['ends with the page before when it lost what stood there', floats.slice(0, 4), 'Banda', 2],
  ])('%s', async (_what, rowsNow, firstName, pageNow) => {
    const list = mount(RecordList<(typeof rows)[number]>, {
      props: { rows: floats, columns, rowKey, pageSizes: [2] },
      global,
    })
    const next = () => list.findAll('button').find((button) => button.text() === 'Next')!
    await next().trigger('click')
    await next().trigger('click')
    // The page has to follow from the rows alone. Three rows of Mutinta would still fill two
    // pages, yet the list goes to page 1; six copied rows with one new name keep page 3; four rows
    // end with page 2.
    await list.setProps({ rows: rowsNow })
    await flushPromises()
    expect(list.find('tbody').text()).toContain(firstName)
    // The first number in the footer tells the page: page 3 begins with row 5, page 2 with row 3.
    expect(list.find('footer').text()).toContain(`Showing ${pageNow * 2 - 1} -`)
  })
})

it.each([
  ['says when it is full', 3, true],
  ['is whole when the service had fewer rows than it was asked for', 4, false],
  ['is whole without a limit', null, false],
])('a list %s', (_what, limit, isFull) => {
  // The search leaves two rows on the screen, but the three that were received are what is
  // measured against the limit.
  const list = mount(RecordList<(typeof rows)[number]>, { props: { rows, columns, limit, search: 'flour' }, global })
  expect(list.find('footer').text().includes('Only the first 3 are listed')).toBe(isFull)
})

it('says that a file holds only what the limit let through, also when another one is typed but not searched with', async () => {
  vi.mocked(exportRows).mockResolvedValue('items.csv')
  const props = { rows, columns, limit: 3, exportName: 'items' }
  const list = mount(RecordList<(typeof rows)[number]>, { props, global })
  // Taking the toasts out with splice empties the shared list, so an answer holds the messages of
  // its own press and none from before.
  const save = async () => {
    await list.find('button[title^="Export"]').trigger('click')
    await flushPromises()
    return toasts.splice(0).map(({ message }) => message)
  }
  // The limit is now 300, but the rows are still those that came under the limit of 3, so the
  // warning has to stay. A new array of rows counts as a new load, and three of 300 is a whole
  // list.
  await list.setProps({ limit: 300 })
  await expect.poll(save).toEqual([expect.stringContaining('only the first 3.')])
  await list.setProps({ rows: [...rows] })
  expect(await save()).toEqual([])
})

describe('a list of invoices', () => {
  type Invoice = { id: number; customer: string; reference: string; amount: number | string | null; symbol?: string }

  const invoiceColumns: ListColumn<Invoice>[] = [
    { key: 'customer', label: 'Customer', isName: true },
    { key: 'amount', label: 'Amount', format: 'money', symbol: ({ symbol }) => symbol, total: true },
  ]

  function show(options: Partial<ListOptions<Invoice>> & { search?: string; rows?: Invoice[] } = {}, slots = {}) {
    // The rows are reactive, so a field in a cell can write into them and the list follows. The
    // amounts come as text with a comma, as numbers and as null, and two of them without a symbol.
    const invoices = reactive<Invoice[]>([
      { id: 1, customer: 'Banda', reference: 'March', amount: '1,000.5' },
      { id: 2, customer: 'Phiri', reference: 'April', amount: 20, symbol: '$' },
      { id: 3, customer: 'Zulu', reference: 'March', amount: 90, symbol: 'K' },
      { id: 4, customer: 'Mwale', reference: 'May', amount: null },
    ])
    const props = { rows: invoices, columns: invoiceColumns, rowKey: 'id' as const, ...options }
    const list = mount(RecordList<Invoice>, { props, slots, global, attachTo: document.body })
    // The texts come in the order of the screen, which is how the tests below read off a sort or a
    // search.
    const cells = (key: string) => list.findAll(`[data-column=${key}]`).map((cell) => cell.text())
    const button = (words: string) => list.findAll('button').find((one) => one.text() === words)!
    return { list, cells, button }
  }

  it('refuses keys that its rows lack', () => {
    // @ts-expect-error -- a column
    const column: ListColumn<Invoice> = { key: 'amuont', label: 'Amount' }
    // @ts-expect-error -- the row's key
    const rowKey: ListOptions<Invoice>['rowKey'] = 'ID'
    // @ts-expect-error -- a searched field
    const searchKeys: ListOptions<Invoice>['searchKeys'] = ['name']
    // The refusals above are the compiler's: an expected error that doesn't occur is itself an
    // error. When run, the search looks only into a field that no invoice has, so no row is left.
    expect(show({ columns: [column], searchKeys, rowKey, search: 'Banda' }).cells('amuont')).toEqual([])
  })

  it('writes each amount in its currency, a missing one as a dash, and sorts them by size', async () => {
    const { cells, button } = show()
    await button('Amount').trigger('click')
    // Without a worth the bare figures are compared, whatever their currency: 20, 90, 1000.5.
    // Compared as text, "1,000.5" would come before both. The missing amount stands first.
    expect(cells('amount')).toEqual(['–', '$ 20', 'K 90', 'K 1,000.5'])
  })

  it('writes a missing date as a dash', () => {
    const dated = (['date', 'day'] as const).map((format): ListColumn<Invoice> => ({
      key: 'reference',
      label: format,
      format,
      // Only the first invoice has a date. Both columns go by the same key, so the first two cells
      // read belong to invoice 1 and the next two to invoice 2.
      value: ({ id }) => (id === 1 ? '2025-12-19' : null),
    }))
    expect(show({ columns: dated }).cells('reference').slice(0, 4)).toEqual(['19 Dec 2025', '19 Dec 2025', '–', '–'])
  })

  it('sorts amounts of several currencies by what they are worth', async () => {
    // $ 20 is worth 20 × 26.4 = 528, which puts it between K 90 and K 1,000.5, while the cell
    // still shows the amount itself.
    const worth = ({ amount, symbol }: Invoice) => toNumber(amount) * (symbol === '$' ? 26.4 : 1)
    const { cells, button } = show({ columns: invoiceColumns.map((column) => ({ ...column, worth })) })
    await button('Amount').trigger('click')
    expect(cells('amount')).toEqual(['–', 'K 90', '$ 20', 'K 1,000.5'])
  })

  it('shows a code that arrives as a number where its column gives it back as it came', () => {
    const reference: ListColumn<Invoice> = {
      key: 'reference',
      label: 'Reference',
      text: (invoice) => invoice.reference || '-',
    }
    // The type promises a text, but the column's function hands back a number here. It has to be
    // shown digit for digit, without the commas of an amount.
    const invoice = { id: 1, customer: 'Banda', reference: 1002345678 as unknown as string, amount: 1 }
    expect(show({ columns: [reference], rows: [invoice] }).cells('reference')).toEqual(['1002345678'])
  })

  it.each([
    ['found', 2],
    ['all', 4],
  ] as const)(
    'searched by a field that is no column, sums what it shows and exports the rows: %s',
    async (of, count) => {
      const { list, cells, button } = show({
        search: 'march',
        searchKeys: ['reference'],
        exportOf: of,
        exportName: 'invoices',
      })
      expect(cells('customer')).toEqual(['Banda', 'Zulu'])
      // 1,000.5 and 90 make 1,090.5. The $ 20 is not among the rows found, so there is no second
      // sum in dollars.
      expect(list.findAll('tfoot div').map((sum) => sum.text())).toEqual(['K 1,090.5'])
      await button('Export').trigger('click')
      // The mock is shared with the tests before, so its last call is looked at, and waited for
      // until it has the right number of rows: two found, or all four.
      await vi.waitFor(() => expect(vi.mocked(exportRows).mock.lastCall?.[0]).toHaveLength(count))
    },
  )

  it.each([
    ['1,000.5', ['Banda']],
    ['1,000.50', ['Banda']],
    ['K 1,000.50', ['Banda']],
    ['K1000.50', ['Banda']],
    ['$20', ['Phiri']],
    ['phiri 20.00', ['Phiri']],
    ['1,000.51', []],
    ['4,100.2', ['Zulu']],
    ['4,100.25', ['Zulu']],
    ['19 dec 2025', ['Banda']],
    ['4 dec 2025', ['Phiri']],
    ['04 dec 2025', ['Phiri']],
    ['12 dec 2025', []],
    ['5 mar', ['Zulu']],
    ['2026', []],
  ])('finds by "%s" what stands so on the screen or on paper', (search, found) => {
    // Without fake timers this mocks Date alone. The year matters: Zulu's date lies in the current
    // one and is found by "5 mar" but not by "2026", while the dates of 2025 are found with their
    // year.
    vi.setSystemTime('2026-03-05T10:00:00')
    onTestFinished(() => void vi.useRealTimers())
    const dates = ['2025-12-19', '2025-12-04 09:30:00', '2026-03-05 08:00:00', null]
    const dateOf = ({ id }: Invoice) => dates[id - 1]
    const date: ListColumn<Invoice> = { key: 'date', label: 'Date', format: 'date', value: dateOf }
    // For Zulu, 3 × 1366.7493 is 4100.2479, which two decimals write as 4,100.25. Both that and
    // the shorter 4,100.2 have to find it.
    const owed: ListColumn<Invoice> = { key: 'owed', label: 'Owed', format: 'money', value: ({ id }) => id * 1366.7493 }
    const searchKeys = ['customer' as const, 'amount' as const, date, owed]
    expect(show({ search, searchKeys }).cells('customer')).toEqual(found)
  })

  it('ticks no row that can’t be ticked, neither by a press nor with all others', async () => {
    const { list } = show({ isSelectable: true, canSelect: ({ id }) => id !== 1 })
    await list.find('[data-row]').trigger('click')
    await list.find('[data-row]').trigger('keydown', { key: ' ' })
    await list.find('[aria-label="Select All"]').trigger('change')
    // A single event in all: the click and the space bar on the first row, which is invoice 1,
    // have emitted nothing, and "Select All" leaves it out.
    expect(list.emitted('update:selected')).toEqual([[[2, 3, 4]]])
  })

  it('runs a row’s action once however often it is pressed, and leaves the row alone', async () => {
    // The promise never settles, so the action is still under way at the second press, which must
    // not start it again.
    const run = vi.fn(() => new Promise(() => undefined))
    const { list } = show({ isSelectable: true, actions: [{ label: 'Pay', when: ({ id }) => id === 2, run }] })
    expect(list.findAll('.row-actions')).toHaveLength(1)
    const pay = list.find('[aria-label="Pay Phiri"]')
    await pay.trigger('click')
    await pay.trigger('click')
    expect(run).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 2 }))
    // The rows can be selected by a press, but a press on the button inside one must not count as
    // that.
    expect(list.emitted('update:selected')).toBeUndefined()
  })

  it('keeps its order while someone types in a cell, and Enter and the arrows go on to the next row', async () => {
    const field = ({ row }: { row: Invoice }) =>
      h('input', {
        value: row.amount,
        inputmode: 'decimal',
        // Typing changes the very value by which the list is sorted, which would move the row away
        // from under the keyboard if the order followed at once.
        onInput: (event) => (row.amount = (event.target as HTMLInputElement).value),
      })
    // Without the search field, the inputs found are those of the cells, one to a row.
    const { list, cells, button } = show({ isSearchable: false }, { 'cell-amount': field })
    await button('Amount').trigger('click')
    const [first, second] = list.findAll('input')
    // The missing amount stands first, so this is Mwale's field. With 5000 it belongs last, and
    // goes there once the keyboard has left the cells.
    await first!.setValue('5000')
    for (const [key, from, to] of [
      ['Enter', first, second],
      ['ArrowUp', second, first],
      ['ArrowDown', first, second],
    ] as const) {
      await from!.trigger('keydown', { key })
      expect(document.activeElement).toBe(to!.element)
    }
    expect(cells('customer')).toEqual(['Mwale', 'Phiri', 'Zulu', 'Banda'])

    await second!.trigger('focusout')
    await flushPromises()
    expect(cells('customer')).toEqual(['Phiri', 'Zulu', 'Banda', 'Mwale'])
  })

  it.each(['Enter', 'ArrowDown'])('%s in the last row of a page goes on to the next page', async (key) => {
    const field = ({ row }: { row: Invoice }) =>
      h('input', { 'aria-label': `Count of ${row.customer}`, inputmode: 'decimal' })
    const { list } = show({ isSearchable: false, pageSizes: [2] }, { 'cell-amount': field })
    // Read before any key is pressed, so these are the two fields of the first page. A name that
    // isn't among them shows that the page was turned.
    const names = list.findAll('input').map((input) => input.attributes('aria-label'))
    const press = async (name: string) => {
      // The field is looked up by its name at each press, because turning the page draws other
      // fields.
      await list.get(`[aria-label="${name}"]`).trigger('keydown', { key })
      await flushPromises()
      return document.activeElement?.getAttribute('aria-label')
    }
    list.get<HTMLElement>(`[aria-label="${names[1]}"]`).element.focus()
    const third = await press(names[1]!)
    expect(names).not.toContain(third)
    const fourth = await press(third!)
    expect([...names, third]).not.toContain(fourth)
    // After the fourth invoice there is no further page, so the keyboard stays where it is and
    // doesn't begin again at the top.
    expect(await press(fourth!), 'the end of the list').toBe(fourth)
  })
})

// What is missing fills the text up to the same number of decimals, so that the figures of a
// column line up. The point in "Rs. 5" belongs to the currency and must not be taken for a decimal
// point.
it.each([
  ['K 10', '.00'],
  ['K 1,234.5', '0'],
  ['12.25 %', ''],
  ['Rs. 5', '.00'],
])('%s lacks "%s" to stand in a column of two decimals', (text, missing) => {
  expect(missingDecimals(text, 2)).toBe(missing)
})
