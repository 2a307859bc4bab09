import { defineModule } from '@/core/registry'

export const taxModule = defineModule({ state: () => ({}) })
