import { defineModule } from '@/core/registry'

export const stockModule = defineModule({ state: () => ({}) })
