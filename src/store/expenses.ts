import { defineModule } from '@/core/registry'

export const expenseModule = defineModule({ state: () => ({}) })
