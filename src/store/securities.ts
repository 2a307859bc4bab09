/*
 * Registers a module whose state is an empty object.
 */
import { defineModule } from '@/core/registry'

export const securitiesModule = defineModule({ state: () => ({}) })
