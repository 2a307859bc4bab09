import type { RouteLocation } from 'vue-router'

declare module 'vue-router' {
  interface RouteMeta {
    /** The keys of the query in which the screen keeps a tab or a filter. They name no record and make no visit. */
    viewKeys?: string[]
  }
}

type Place = Pick<RouteLocation, 'path' | 'params' | 'query' | 'meta'>

/** Whether two addresses of one screen name different records, and not just another tab or filter. */
export const isOtherRecord = (to: Place, from: Place) => recordOf(to) !== recordOf(from)

const recordOf = ({ params, query, meta }: Place) =>
  JSON.stringify([
    params,
    Object.entries(query)
      .filter(([key]) => !meta.viewKeys?.includes(key))
      .sort(),
  ])

/** Whether one address leads to what another shows, in whatever tab. */
export const isSameScreen = (to: Place, from: Place) => placeOf(to) === placeOf(from)

/** The same for all addresses of one screen with one record, whatever its tab. */
export const placeOf = (place: Place) => place.path + recordOf(place)
