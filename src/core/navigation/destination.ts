import type { LocationQueryRaw, RouteLocation, RouteLocationNormalized, RouteLocationRaw } from 'vue-router'

/** The path of every route by its name. `src/routes.ts` fills it in, so that the core needn't import the areas. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface RoutePaths {}

export type RouteName = keyof RoutePaths

/** The routes that their name alone leads to: their path has no parameter. */
export type PlainRouteName = {
  [Name in RouteName]: RoutePaths[Name] extends `${string}:${string}` ? never : Name
}[RouteName]

/** Where `goTo` and `linkTo` lead: `{ name: 'stock' }`, `{ name: 'TicketDetail', params: { id }, query: { tab } }`. */
export type Destination = ({ name: PlainRouteName } | WithParameters<Exclude<RouteName, PlainRouteName>>) & {
  query?: LocationQueryRaw
}

type WithParameters<Name> = Name extends RouteName
  ? { name: Name; params: Record<ParametersOf<RoutePaths[Name]>, string | number> }
  : never

type ParametersOf<Path> = Path extends `${string}:${infer Rest}`
  ? Rest extends `${infer Parameter}/${infer Further}`
    ? Parameter | ParametersOf<Further>
    : Rest
  : never

/** Has the compiler check a link: `<RouterLink :to="linkTo({ name: 'stock-search' })">`, also on `v-btn` and `v-tab`. */
export const linkTo = (destination: Destination): RouteLocationRaw => destination

/** Where the user wanted to go: a former address or a guard may lead elsewhere, which is still the same step. */
export const wantedPlace = (to: RouteLocationNormalized): RouteLocation | RouteLocationNormalized =>
  to.redirectedFrom ?? to
