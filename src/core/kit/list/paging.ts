/** Paging of every list. */
export const pageOptions = {
  enabled: true,
  mode: 'pages',
  perPage: 10,
  position: 'bottom',
  perPageDropdown: [10, 100, 200],
  dropdownAllowAll: false,
  jumpFirstOrLast: true,
  pageLabel: 'page',
} as const

/** The pager's usual words. A list replaces single ones through its `pagerWords`. */
export const usualPagerWords = {
  showing: (first: number, last: number, count: number) => `Showing ${first} - ${last} of ${count}`,
  page: (page: number, pages: number) => `Page ${page} / ${pages}`,
  selected: (count: number) => `${count} selected`,
  rows: 'Rows',
  /** After the choice of the page size. */
  perPage: '',
}
export type PagerWords = typeof usualPagerWords

/** At most five page numbers, beginning two before the current one. */
export function pagesAround(page: number, pages: number): number[] {
  const first = Math.max(1, page - 2)
  return Array.from({ length: Math.min(5, pages - first + 1) }, (_, step) => first + step)
}
