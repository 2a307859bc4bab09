/*
 * Defines a store module with an empty state and nothing else.
 */
import { defineModule } from '@/core/registry'

export const specialsModule = defineModule({ state: () => ({}) })
