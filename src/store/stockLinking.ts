/*
 * Defines a store module that holds nothing but an empty state.
 */
import { defineModule } from '@/core/registry'

export const stockLinkingModule = defineModule({ state: () => ({}) })
