import type { Plugin } from 'vite'

/** Parts of libraries that always come along although the client never uses them, and what stands in their place. */
const standIns: Record<string, string> = {
  // Dates are picked with the browser's own field. The widgets' date pickers need this entry removed.
  'vuetify/lib/composables/date/date.js': `
    export const DateOptionsSymbol = Symbol(), DateAdapterSymbol = Symbol()
    export const createDate = () => ({})
    export const useDate = undefined`,
  // The widgets get their words from core/app/widgetWords.ts and their icons from core/app/widgetIcons.ts.
  'vuetify/lib/locale/adapters/vuetify.js': 'export const createVuetifyAdapter = undefined',
  'vuetify/lib/icons.js': 'export const createIcons = (options) => options',
  // In a browser every request goes by XMLHttpRequest.
  'axios/lib/adapters/fetch.js': 'export const getFetch = () => false, isFetchAdapter = () => false',
}

/** Keeps those parts out of the first script, where they would weigh 15 KB. */
export function leftOut(): Plugin {
  const files = Object.keys(standIns)
  return {
    name: 'left-out',
    apply: 'build',
    enforce: 'pre',
    load: {
      filter: { id: files.map((file) => new RegExp(`/node_modules/${file}$`)) },
      handler: (id) => standIns[files.find((file) => id.endsWith(file))!],
    },
  }
}
