/*
 * Defines a store module with an empty object as its state.
 */
import { defineModule } from '@/core/registry'

export const templatesModule = defineModule({ state: () => ({}) })
