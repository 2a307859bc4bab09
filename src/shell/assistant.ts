import { initAIService } from '@/core/assistant/assistant'
import ChatBot from '@/core/assistant/ChatBot.vue'
import { router } from '@/core/navigation/router'
import { logOutEmployee } from '@/shared/access/leaving'
import { getters, store } from '@/store/store'

initAIService({
  router,
  store,
  routeMap: {
    stock: { name: 'stock', path: '/stock', aliases: ['stock', 'inventory'] },
    debtors: { name: 'debtor-search', path: '/debtor-search', aliases: ['debtor', 'debtors'] },
    login: { name: 'login', path: '/', aliases: ['login', 'sign in'] },
    dashboard: { name: 'stock', path: '/stock', aliases: ['dashboard'] },
  },
  // An outside model needs no names to answer.
  getContext: () => ({ userRole: getters.getCurrentUser?.Type ?? null, userName: null }),
  actionRegistry: { logout: async () => ({ ok: await logOutEmployee() }) },
})

/** The assistant, told about the client it works in. */
export default ChatBot
