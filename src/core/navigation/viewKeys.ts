import type { RouteLocationNormalized } from 'vue-router'

declare module 'vue-router' {
  interface RouteMeta {
    /** The keys of the query in which the screen keeps a tab or a filter. They name no record and make no visit. */
    viewKeys?: string[]
  }
}

/** Whether two addresses of one screen name different records, and not just another tab or filter. */
export function isOtherRecord(to: RouteLocationNormalized, from: RouteLocationNormalized): boolean {
  const record = ({ params, query, meta }: RouteLocationNormalized) =>
    JSON.stringify([
      params,
      Object.entries(query)
        .filter(([key]) => !meta.viewKeys?.includes(key))
        .sort(),
    ])
  return record(to) !== record(from)
}
