/*
 * Defines a store module that holds no state fields yet.
 */
import { defineModule } from '@/core/registry'

export const tallyReportsModule = defineModule({ state: () => ({}) })
