import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import vuetify from 'vite-plugin-vuetify'
import { defineConfig } from 'vitest/config'
import { demoServices } from './demo/vitePlugin.ts'
import { chunking } from './scripts/chunks.ts'
import { inlineIcons } from './scripts/inlineIcons.ts'
import { offlineWorker } from './scripts/offlineWorker.ts'
import { deferredStyles } from './scripts/deferredStyles.ts'
import { withoutPageComments } from './scripts/pageComments.ts'
import { signedInFiles } from './scripts/signedInFiles.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  // Relative addresses let a desktop shell load the page from a file.
  base: './',
  cacheDir: '.cache/vite',
  plugins: [
    // Components are written with <script setup>; only the test utilities need the Options API.
    vue({ features: { optionsAPI: Boolean(process.env.VITEST) } }),
    vuetify({ autoImport: true }),
    inlineIcons(),
    deferredStyles(),
    signedInFiles(),
    withoutPageComments(),
    demoServices(),
    offlineWorker(),
  ],
  resolve: {
    alias: [
      { find: '@', replacement: folder('./src') },
      { find: '@demo', replacement: folder('./demo') },
    ],
  },
  build: {
    // The oldest browsers that the README names; what their libraries lack is in core/app/olderBrowsers.ts.
    target: ['chrome109', 'edge109', 'firefox128', 'safari16.4'],
    chunkSizeWarningLimit: 700,
    rolldownOptions: { output: chunking },
  },
  server: { port: Number(process.env.PORT) || 5173 },
  preview: { port: Number(process.env.PORT) || 4173 },
  // Found at the start instead of on the first visit of a screen, which would load the page anew.
  optimizeDeps: { entries: ['index.html', 'src/**/*.vue'], include: ['vuetify/components/*'] },
  test: {
    environment: 'happy-dom',
    // A document that a test opens in a window of its own is not fetched.
    environmentOptions: { happyDOM: { settings: { navigation: { disableChildPageNavigation: true } } } },
    include: ['src/**/*.test.ts', 'demo/**/*.test.ts'],
    setupFiles: ['./src/testing/setup.ts'],
    restoreMocks: true,
    // Every file still gets modules and a page of its own. Threads start faster than processes, and the date library
    // loads as one file instead of 300.
    pool: 'threads',
    deps: { optimizer: { client: { enabled: true, include: ['date-fns'] } } },
    // A busy machine is no failure.
    testTimeout: 30_000,
    server: { deps: { inline: ['vuetify'] } },
  },
})
