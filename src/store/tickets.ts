/*
 * Defines a store module from a state factory returning an empty object.
 */
import { defineModule } from '@/core/registry'

export const ticketModule = defineModule({ state: () => ({}) })
