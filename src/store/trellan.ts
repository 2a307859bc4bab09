/*
 * Defines a store module whose state has no fields.
 */
import { defineModule } from '@/core/registry'

export const trellanModule = defineModule({ state: () => ({}) })
