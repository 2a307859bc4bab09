/*
 * Defines a module with an empty state and nothing else.
 */
import { defineModule } from '@/core/registry'

export const floatModule = defineModule({ state: () => ({}) })
