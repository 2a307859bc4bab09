/*
 * Runs the paged catalogue against the demo service, once through a failed page and its retry,
 * once through requests that overtake each other.
 */
import { expect, test, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { useCataloguePages } from './cataloguePages'

const demo = useDemo()
const catalogue = () => useCataloguePages({ searchDelay: 0, toRow: (names) => names })
/**
 * Each answer serves one request, so it must be set up before the call that is to use it.
 */
const answer = (reply: object, delay?: number) => demo.controls.behave({ path: 'browse', reply, delay, times: 1 })

test('a page that failed is asked for again, and joins the rows with each code once', async () => {
  const pages = catalogue()
  answer({ items: [{ plu: 1, description: 'Salt' }], hasMore: true, nextCursor: 'next' })
  await pages.start(' sa ')
  demo.controls.behave({ path: 'browse', status: 500, times: 1 })
  await pages.loadMore()
  expect(pages).toMatchObject({ rows: [{ PLU: '1', Description: 'Salt' }], hasMore: true })
  expect(pages.failure).not.toBe('')

  // The code comes as the text `1` here and as a number before, yet both must meet in one row.
  // Without `hasMore` the paging ends.
  answer({ items: [{ PLU: '1', Description: 'Sea salt' }, { PLU: '2' }] })
  await pages.retry()
  expect(demo.controls.requests('browse').at(-1)!.query).toMatchObject({ cursor: 'next', search: 'sa', limit: '200' })
  expect(pages).toMatchObject({ rows: [{ Description: 'Sea salt' }, { PLU: '2' }], hasMore: false, failure: '' })
})

test('typing waits its turn and says so, while a new start overtakes a slow page', async () => {
  const pages = catalogue()
  answer({ items: [{ PLU: 'slow' }] }, 500)
  const slow = pages.start()
  pages.searchSoon('typed')
  // The slow request must have taken its answer before the next one is set up, or the two could be
  // swapped.
  await vi.waitFor(() => expect(demo.controls.requests('browse')).toHaveLength(1))
  await vi.waitFor(() => expect(pages.hasMissedSearch).toBe(true))

  answer({ items: [{ PLU: 'scanned' }] })
  // `slow` is awaited too, so that its late page has had its chance to replace the scanned row.
  await Promise.all([pages.start('scanned'), slow])
  expect(pages).toMatchObject({ rows: [{ PLU: 'scanned' }], hasMissedSearch: false, isBusy: false })
})
