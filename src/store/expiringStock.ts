import { defineModule } from '@/core/registry'

export const expiringStockModule = defineModule({ state: () => ({}) })
