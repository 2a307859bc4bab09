import { ref } from 'vue'

/** A failure's dialog or the support form is up: the loading overlay is hidden so that it doesn't block them. */
export const isFailureOpen = ref(false)
export const isSupportFormOpen = ref(false)
