import { ref } from 'vue'

/** A failure's dialog is up: the loading overlay is hidden so that it doesn't block it. */
export const isFailureOpen = ref(false)
