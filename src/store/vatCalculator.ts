/*
 * Defines a store module, exported without the usual suffix, with empty state.
 */
import { defineModule } from '@/core/registry'

export const vatCalculator = defineModule({ state: () => ({}) })
