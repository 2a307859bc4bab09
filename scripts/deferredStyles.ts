import type { Plugin } from 'vite'

/**
 * Lets the start notice be painted before the built stylesheet has arrived: no browser waits for styles meant for print.
 * `followStart` puts them in force. They keep their place in the head, since the order of the stylesheets decides ties.
 */
export function deferredStyles(): Plugin {
  return {
    name: 'deferred-styles',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler: (page) =>
        page.replace(
          /<link rel="stylesheet"([^>]*)>/g,
          '<link rel="preload" as="style"$1><link rel="stylesheet" media="print"$1>',
        ),
    },
  }
}
