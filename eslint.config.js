import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'

const areas = [
  'session',
  'shell',
  'stock',
  'purchasing',
  'suppliers',
  'customers',
  'sales',
  'finance',
  'people',
  'franchise',
  'integrations',
  'settings',
]
const screens = areas.map((area) => `@/${area}/*`)

export default typescript.config(
  { ignores: ['dist', '.cache', 'coverage', 'test-results', 'playwright-report', 'public'] },
  ...typescript.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: typescript.parser } },
  },
  {
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'vue/multi-word-component-names': 'off',
      // Texts from services and people reach the page as text only.
      'vue/no-v-html': 'error',
    },
  },
  // Imports point one way: screens, then the data store, then the core.
  importsStay('src/core/**', [...screens, '@/store/*'], 'The core knows no business area and no store module.'),
  importsStay('src/store/**', screens, 'The data store knows no screen.'),
  ...areas.map((area) =>
    importsStay(
      `src/${area}/**`,
      screens.filter((pattern) => pattern !== `@/${area}/*`),
      'What two areas share moves to the kit or to the store.',
    ),
  ),
)

function importsStay(folder, forbidden, message) {
  return {
    files: [`${folder}/*.ts`, `${folder}/*.vue`],
    rules: { 'no-restricted-imports': ['error', { patterns: [{ group: forbidden, message }] }] },
  }
}
