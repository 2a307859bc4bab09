import { ref } from 'vue'

/** A failure's dialog or the support form is up: the loader steps back, so that nobody is locked out of it. */
export const isFailureOpen = ref(false)
export const isSupportFormOpen = ref(false)
