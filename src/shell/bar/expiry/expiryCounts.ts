import { computed } from 'vue'
import { getters } from '@/store/store'

/** How many batches have expired or soon will, the most urgent first. */
export const expiryCounts = computed(() => [
  { count: getters.getExpiredCount, text: 'expired', tone: 'bad' as const },
  { count: getters.getExpiring7Count, text: 'in 7 days', tone: 'warning' as const },
  { count: getters.getExpiring30Count, text: 'in 30 days', tone: 'info' as const },
])

/** The colour of the most urgent batch. */
export const expiryTone = computed(() => {
  const tone = expiryCounts.value.find(({ count }) => count > 0)?.tone
  return tone === 'bad' ? 'error' : tone
})
