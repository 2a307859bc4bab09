import { beforeEach } from 'vitest'
import { demoSettings } from '@demo/hosts'

// Settings are read when the first module asks for them.
window.backOfficeSettings = demoSettings('http://localhost')

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})
