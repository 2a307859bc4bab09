/*
 * Defines a module that holds an empty state and no actions.
 */
import { defineModule } from '@/core/registry'

export const safeModule = defineModule({ state: () => ({}) })
