/*
 * Defines a module with nothing in its initial state.
 */
import { defineModule } from '@/core/registry'

export const networkModule = defineModule({ state: () => ({}) })
