/*
 * Defines a module whose state is an empty object, with nothing that reads or changes it.
 */
import { defineModule } from '@/core/registry'

export const settingsModule = defineModule({ state: () => ({}) })
