/*
 * Defines a module whose state function returns an empty object.
 */
import { defineModule } from '@/core/registry'

export const paymentMethodsModule = defineModule({ state: () => ({}) })
