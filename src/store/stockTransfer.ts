import { defineModule } from '@/core/registry'

export const stockTransferModule = defineModule({ state: () => ({}) })
