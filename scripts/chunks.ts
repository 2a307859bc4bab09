import type { Rolldown } from 'vite'

/**
 * The first script names the version and the files of all screens, so each version has another one. What others import lies
 * apart from it and keeps its name: a device loads the screens that have changed, and not all those that import the start.
 */
const isInFirstScript = anyOf('index.html', 'main.ts', 'routes.ts', 'package.json')

/**
 * How the client is cut into files. Left alone, the bundler makes a file of every few lines that two screens share.
 * A group takes the modules that it names and all that they import, except what an earlier group has taken.
 */
const groups: Rolldown.CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'], includeDependenciesRecursively: false, test: (id) => !isInFirstScript(id) },
  // What the sign-in page shares with others, which would otherwise have to load it.
  {
    name: 'basics',
    test: anyOf(
      'kit/load.ts',
      'page/screen.ts',
      'form/focus.ts',
      'currentSession.ts',
      'linkedRecord.ts',
      'textCheck.ts',
    ),
  },
  { name: 'when-idle', test: anyOf('deepLinks.ts', 'deepLinkTester.ts', 'hosts/notifications.ts') },
  { name: 'sign-in', test: anyOf('page/SignInPage.vue', 'page/PasswordField.vue', 'page/attempt.ts') },
  { name: 'store', test: anyOf('store/store.ts') },
  { name: 'frame', test: anyOf('frames/StoreFrame.vue', 'dashboard/StoreDashboard.vue', 'bar/MessagesPanel.vue') },
  // The blocks that screens are commonly made of.
  { name: 'fields', minShareCount: 9, test: /\/(core\/kit\/(form|page)|core\/dialogs)\/(?!phone)/i },
  { name: 'lists', minShareCount: 12, test: /\/core\/kit\/list\// },
  // Small rules that screens share: each would be a file of its own, whose name every visit loads.
  { name: 'rules', minShareCount: 10, test: /\/src\/(core|shared)\/.*\.ts$/ },
]

export const chunking: Rolldown.OutputOptions = {
  codeSplitting: { groups },
  // The first script lists every file, so their names would cost each visit 3 KB.
  chunkFileNames: 'assets/[hash:7].js',
  assetFileNames: 'assets/[hash:7][extname]',
}

function anyOf(...files: string[]) {
  return (id: string) => files.some((file) => id.endsWith(`/${file}`))
}
