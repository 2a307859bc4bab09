/*
 * Maps six integration names to store modules that start with an empty state and define no
 * getters, mutations or actions.
 */
import { defineModule } from '@/core/registry'

export const integrationModules = {
  'integrations/sap': defineModule({ state: () => ({}) }),
  'integrations/sapSync': defineModule({ state: () => ({}) }),
  'integrations/sage': defineModule({ state: () => ({}) }),
  'integrations/sageSync': defineModule({ state: () => ({}) }),
  'integrations/sage300': defineModule({ state: () => ({}) }),
  'integrations/sage300Sync': defineModule({ state: () => ({}) }),
}
