/*
 * Defines a store module with an empty state and no actions.
 */
import { defineModule } from '@/core/registry'

export const cashupsModule = defineModule({ state: () => ({}) })
