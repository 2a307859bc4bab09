import { createRequire } from 'node:module'
import type { Plugin } from 'vite'

const iconImport = /import\s*\{([^}]*)\}\s*from\s*['"]@mdi\/js['"];?/g

/**
 * Replaces `import { mdiCash } from '@mdi/js'` with the icon's path, so that an icon loads with the screen that shows
 * it. The package is one module: left alone, the bundler puts the icons of all screens into the first script.
 */
export function inlineIcons(): Plugin {
  const paths: Record<string, string | undefined> = createRequire(import.meta.url)('@mdi/js')
  return {
    name: 'inline-icons',
    enforce: 'post',
    transform: {
      filter: { code: '@mdi/js' },
      handler(source) {
        const code = source.replace(iconImport, (statement, names: string) => {
          const constants = names.match(/\w+(\s+as\s+\w+)?/g)?.map((entry) => {
            const [name = '', localName = name] = entry.split(/\s+as\s+/)
            return `const ${localName} = "${paths[name] ?? this.error(`@mdi/js has no icon ${name}`)}";`
          })
          // Every line keeps its number, so the source map stays valid.
          return (constants ?? []).join(' ') + statement.replace(/[^\n]/g, '')
        })
        return { code, map: null }
      },
    },
  }
}
