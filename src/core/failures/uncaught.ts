import type { App } from 'vue'
import { isReadable } from './classify'
import { needsNoNotice, tellFailure, tomcatError } from './errorHandler'

declare global {
  interface Window {
    __globalErrorUxHandlersInstalled?: boolean
  }
}

/** What nobody caught is told here: a failed request by its own words, a slip in our code as "Unexpected Error". */
export function showUncaughtFailures(app: App): void {
  // Vue keeps failures of hooks and handlers to itself unless it is told where they go.
  app.config.errorHandler = (failure) => present(failure, 'error')
  if (window.__globalErrorUxHandlersInstalled) return
  window.__globalErrorUxHandlersInstalled = true

  window.addEventListener('unhandledrejection', (event) => {
    if (!event.reason) return
    event.preventDefault()
    present(event.reason, 'unhandledrejection')
  })
  window.addEventListener('error', (event) => {
    // Browsers report a resize that took two rounds as an error; it is harmless.
    if (/ResizeObserver loop/.test(event.message)) return
    present(event.error ?? new Error(event.message || 'Unexpected runtime error'), 'error')
  })
}

function present(failure: unknown, kind: 'error' | 'unhandledrejection'): void {
  if (needsNoNotice(failure)) return
  if (isReadable(failure)) return tellFailure(failure, undefined, { dedupeKey: `read|${failure.message}` })
  // The browser doesn't log what is handled here. The browser tests fail on this line.
  console.error('Uncaught error:', failure)
  const message = failure instanceof Error ? failure.message : String(failure ?? 'unknown')
  void tomcatError(failure, false, 'Unexpected Error', {
    suppressThrow: true,
    source: `global:${kind}`,
    dedupeKey: `global|${kind}|${message.slice(0, 160)}`,
    surface: 'modal',
  })
}
