/*
 * Checks the search and the text parser of the manual, then holds the catalogue's topics, the
 * pages and the guarded paths against one another. These lists are joined by plain strings, so a
 * topic without a page or a link without a guard shows up here and not in the compiler.
 */
import { describe, expect, it } from 'vitest'
import { partsOf, type Block } from './blocks'
import { commonQuestions, searchSections, sections } from './catalogue'
import { helpRoutePermissions } from './jumps'
import { pages } from './pages'

const found = (query: string) => searchSections(query).flatMap(({ topics }) => topics.map(({ id }) => id))

it.each([
  ['Grv', ['stock-management', 'document-attachments', 'reports']],
  ['middleware', ['integrations']],
  ['ofcase', ['franchise-stock-templates']],
  ['sage 300', ['integrations']],
  ['paper clip', []],
])('finds for "%s" the topics %j', (query, topics) => {
  expect(found(query)).toEqual(topics)
})

it('reads bold words and links out of a text', () => {
  // Brackets that belong to no link stay in the text, both in prose and inside bold words.
  expect(partsOf('Go to [Stock / GRV](/grv) (or not), press **Price (Incl)**.')).toEqual([
    { text: 'Go to ' },
    { text: 'Stock / GRV', path: '/grv' },
    { text: ' (or not), press ' },
    { text: 'Price (Incl)', isBold: true },
    { text: '.' },
  ])
})

describe('the manual', () => {
  it('has a page for each topic and each common question', () => {
    // Order counts too: pages has to list its keys as the catalogue lists its topics.
    expect(Object.keys(pages)).toEqual(sections.flatMap(({ topics }) => topics.map(({ id }) => id)))
    expect(commonQuestions.filter(({ topic }) => !pages[topic])).toEqual([])
  })

  it('asks for a right at every link but those to the dashboard and to loyalty', () => {
    const linked = new Set(Object.values(pages).flatMap((page) => page!.blocks.flatMap(pathsIn)))
    const open = ['/dashboard', '/pre-loyalty', '/Loyalty', '/LoyaltySetup', '/LoyaltyCustomers']
    // Equality works both ways, so an entry that no page links to fails as well.
    expect(linked).toEqual(new Set([...Object.keys(helpRoutePermissions), ...open]))
  })
})

function pathsIn(block: Block): string[] {
  if (block.kind === 'action') return [block.path]
  const texts = 'text' in block ? [block.text] : 'items' in block ? block.items : block.rows.flat()
  // An empty array in place of a missing path makes flatMap drop the plain and bold parts.
  return texts.flatMap(partsOf).flatMap(({ path }) => path ?? [])
}
