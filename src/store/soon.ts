import { store } from './store'

/** The data store by names that are still being built. Goes when the last of them stands. */
export const soon = store as unknown as {
  dispatch: (name: string, payload?: unknown) => Promise<any> // eslint-disable-line @typescript-eslint/no-explicit-any -- see above
  getters: Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any -- see above
}
