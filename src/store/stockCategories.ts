import { defineModule } from '@/core/registry'

export const stockCategoryModule = defineModule({ state: () => ({}) })
