/*
 * Defines a store module whose state starts as an empty object.
 */
import { defineModule } from '@/core/registry'

export const emailModule = defineModule({ state: () => ({}) })
