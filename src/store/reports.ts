/*
 * Defines a module whose state is an empty object, without actions.
 */
import { defineModule } from '@/core/registry'

export const reportsModule = defineModule({ state: () => ({}) })
