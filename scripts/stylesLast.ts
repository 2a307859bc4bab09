import type { Plugin } from 'vite'

/**
 * Moves the built stylesheet to the end of the page. In the head it would keep the window blank until it has arrived;
 * there it holds up only the client's script, and the start notice is painted at once.
 */
export function stylesLast(): Plugin {
  return {
    name: 'styles-last',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler: (page) => page.replace(/(<link rel="stylesheet"[^>]*>)(.*)(<\/body>)/s, '$2$1$3'),
    },
  }
}
