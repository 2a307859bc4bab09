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
