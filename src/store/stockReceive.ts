/*
 * Defines a module with an empty state and no handlers.
 */
import { defineModule } from '@/core/registry'

export const stockReceiveModule = defineModule({ state: () => ({}) })
