/*
 * Defines a store module that starts with an empty state object.
 */
import { defineModule } from '@/core/registry'

export const updatesModule = defineModule({ state: () => ({}) })
