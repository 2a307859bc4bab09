import type { RouteMeta, RouteRecordRaw } from 'vue-router'

/** What an area's `routes.ts` is written with. Paths regard letter case; a fixed path wins over one with parameters. */

/** Loads a component on the first visit. Its type stays out of the table's, since screens name routes themselves. */
export type Load = () => Promise<unknown>

/** Lets the user in, or names the screen that opens instead. */
export type Guard = () => Promise<true | { name: string }>

interface Options {
  beforeEnter?: Guard
  meta?: RouteMeta
  /** The keys of the query in which the screen keeps a tab or a filter: see `useAddressState`. */
  viewKeys?: string[]
  /** For a component that serves several routes: what tells them apart. */
  props?: Record<string, unknown>
  alias?: string
}

export interface Route<Name = string | undefined, Path = string> extends Options {
  name: Name
  path: Path
  component?: Load
  redirect?: string | { name: string }
}

/** `screen('TicketDetail', '/ticket/:id', () => import('./tickets/TicketDetail.vue'))` */
export function screen<const Name extends string, const Path extends string>(
  name: Name,
  path: Path,
  component: Load,
  { viewKeys = [], ...options }: Options = {},
): Route<Name, Path> {
  return { name, path, component, ...options, meta: { ...options.meta, viewKeys } }
}

/**
 * Tabs under one address, which opens the first. The shell stays while the tabs change: it draws what they have in
 * common around a `<ScreenView />`.
 *
 *     section('/sap', { shell: () => import('./erp/ErpShell.vue'), props: { system: 'sap' } }, [
 *       screen('SapInvoices', 'invoices', () => import('./erp/PostingMonitor.vue')),
 *     ])
 */
export function section<Tab extends Route, const Name extends string = never>(
  path: string,
  { shell, name, ...options }: Options & { shell?: Load; name?: Name },
  tabs: Tab[],
): Route<NoInfer<Name> | undefined, '/'> & { children: Tab[] } {
  return { name, path: path as '/', component: shell, redirect: `${path}/${tabs[0]!.path}`, children: tabs, ...options }
}

/** An address of earlier versions, which bookmarks may still hold. */
export function formerAddress<const Name extends string, const Path extends string>(
  name: Name,
  path: Path,
  successor: string,
): Route<Name, Path> {
  return { name, path, redirect: { name: successor } }
}

export const asRecords = (routes: Route[]) => routes as RouteRecordRaw[]

/** The path of every name in a table. */
export type PathsOf<Table extends Route> = {
  [Entry in Table | TabsOf<Table> as NonNullable<Entry['name']>]: Entry['path']
}
type TabsOf<Table> = Table extends { children: (infer Tab extends Route)[] } ? Tab : never
