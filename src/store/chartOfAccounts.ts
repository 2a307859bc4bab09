/*
 * Defines a store module with an empty state and no actions.
 */
import { defineModule } from '@/core/registry'

export const coaModule = defineModule({ state: () => ({}) })
