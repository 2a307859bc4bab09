import type { Plugin } from 'vite'

/** The comments of index.html are for whoever edits it: the built page goes without them. */
export function withoutPageComments(): Plugin {
  return {
    name: 'without-page-comments',
    apply: 'build',
    transformIndexHtml: { order: 'post', handler: (page) => page.replace(/\s*<!--[^]*?-->/g, '') },
  }
}
