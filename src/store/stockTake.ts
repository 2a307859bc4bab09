/*
 * Defines a module whose state starts as an empty object.
 */
import { defineModule } from '@/core/registry'

export const stockTakeModule = defineModule({ state: () => ({}) })
