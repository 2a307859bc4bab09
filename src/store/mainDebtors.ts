/*
 * Defines a module that starts with an empty state object.
 */
import { defineModule } from '@/core/registry'

export const mainDebtorModule = defineModule({ state: () => ({}) })
