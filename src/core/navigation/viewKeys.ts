import type { RouteLocationNormalized } from 'vue-router'

/** The keys of the query in which the open screen keeps a tab or a filter. They name no record and make no visit. */
export const viewKeys: string[] = []

/** Whether two addresses name different records, and not just another tab or filter. */
export function isOtherRecord(to: RouteLocationNormalized, from: RouteLocationNormalized): boolean {
  const record = ({ params, query }: RouteLocationNormalized) =>
    JSON.stringify([
      params,
      Object.entries(query)
        .filter(([key]) => !viewKeys.includes(key))
        .sort(),
    ])
  return record(to) !== record(from)
}
