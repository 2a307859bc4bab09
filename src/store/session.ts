import { defineModule } from '@/core/registry'

/** Signing in, entering a store, and rebuilding the session after a reload. */
export const sessionModule = defineModule({ lifetime: 'page', state: () => ({}) })
