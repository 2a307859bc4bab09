import type { Plugin } from 'vite'

/** By the names that chunks.ts gives them. */
const behindSignIn = ['store', 'frame']

/**
 * Lists the data store and the frame in index.html, which asks for them together with the first script when an employee
 * is signed in. Otherwise a slow link would bring one after the other.
 */
export function signedInFiles(): Plugin {
  return {
    name: 'signed-in-files',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(page, { bundle = {} }) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const needed = chunks.filter(({ name }) => behindSignIn.includes(name))
        const scripts = needed.flatMap(({ fileName, imports }) => [fileName, ...imports])
        const styles = needed.flatMap(({ viteMetadata }) => [...(viteMetadata?.importedCss ?? [])])
        const links = [...new Set([...scripts, ...styles])]
          .filter((file) => !page.includes(file))
          .map((file) => `<link ${kindOf(file)} crossorigin href="./${file}">`)
        return page.replace('<template id="signed-in">', `$&${links.join('')}`)
      },
    },
  }
}

const kindOf = (file: string) => (file.endsWith('.css') ? 'rel="preload" as="style"' : 'rel="modulepreload"')
