/*
 * Registers a store module whose state is an empty object.
 */
import { defineModule } from '@/core/registry'

export const assetsModule = defineModule({ state: () => ({}) })
