/*
 * Defines a store module with empty state and nothing else.
 */
import { defineModule } from '@/core/registry'

export const ticketNotesModule = defineModule({ state: () => ({}) })
