import { afterEach, expect, it } from 'vitest'
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { createWidgets } from '@/core/app/vuetify'
import type { ListColumn } from './listColumns'
import RecordList from './RecordList.vue'

const global = { plugins: [createWidgets()] }
enableAutoUnmount(afterEach)

const columns: ListColumn<(typeof rows)[number]>[] = [
  { key: 'code', label: 'Code' },
  { key: 'name', label: 'Name' },
]
const rows = ['Cake Flour', 'Bread Flour', 'Bath Soap'].map((name, index) => ({ code: index + 1, name }))

/** What "Select all" makes of a selection while the list shows the two kinds of flour. */
it.each([
  ['adds the rows found', 'found', [3], [3, 1, 2]],
  ['takes only them away again', 'found', [3, 1, 2], [3]],
  ['drops what was selected beside them', 'only', [3], [1, 2]],
  ['isn’t taken in by as many others', 'only', [3, 4], [1, 2]],
  ['empties a selection of exactly these', 'only', [2, 1], []],
] as const)('"Select all" %s', async (_what, selectAll, before, after) => {
  const list = mount(RecordList<(typeof rows)[number]>, {
    props: {
      rows,
      columns,
      rowKey: 'code',
      isSelectable: true,
      isPaged: false,
      search: 'flour',
      selected: [...before],
      selectAll,
    },
    global,
  })
  await list.find('[aria-label="Select All"]').trigger('change')
  expect(list.emitted('update:selected')).toEqual([[after]])
})

it('takes the rows of the service for the page asked for, and counts all it has', async () => {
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
