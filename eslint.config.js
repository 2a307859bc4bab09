/*
 * Lints the whole project: the recommended TypeScript and Vue rules come first, then the project's
 * own. The later blocks bar a direct way of doing something, and their messages name the helper to
 * use instead, so a failed check also tells what to write. Each of them is limited by file
 * patterns, and the folders that implement such a helper are left out where they need the barred
 * call themselves.
 */
import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'
import { importRules } from './scripts/lint/imports.js'

/**
 * Exempt from the bars on browser storage and on session and router properties; the other rules
 * still hold for tests.
 */
const tests = ['**/*.test.ts', 'src/testing/**']

/**
 * Order matters: where two blocks set the same rule for one file, the later options replace the
 * earlier ones and are not merged with them. A further restriction therefore belongs in the list
 * of the block that already sets that rule, or the old entries stop working for those files.
 */
export default typescript.config(
  { ignores: ['dist', '.cache', 'coverage', 'test-results', 'playwright-report', 'public'] },
  ...typescript.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: typescript.parser } },
  },
  {
    plugins: { imports: importRules },
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'vue/multi-word-component-names': 'off',
      // Texts from services and people reach the page as text only.
      'vue/no-v-html': 'error',
      'imports/no-circle': 'error',
    },
  },
  { files: ['src/**/*.{ts,vue}'], rules: { 'imports/one-way': 'error' } },

  // One way for each task: see CONTRIBUTING.md.
  {
    files: ['src/**/*.vue'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: ['**/requests/http', 'axios'],
              allowTypeImports: true,
              message: 'A request is a typed function in requests.ts beside the screen, or an action of the store.',
            },
          ],
        },
      ],
      'vue/no-restricted-syntax': [
        'error',
        {
          selector:
            "VElement[rawName=/^(RouterLink|router-link|v-)/] > VStartTag > VAttribute:matches([key.name='to'], [key.argument.name='to']):not(:has(CallExpression[callee.name='linkTo']))",
          message: 'Write :to="linkTo({ name: … })", so that the compiler checks the name.',
        },
        {
          selector: 'VElement[rawName=/^v-(select|autocomplete|combobox)$/]',
          message:
            'Write <ListChoice>: the list of this one takes the keyboard, and Tab would drop what is marked there.',
        },
        ...['[value.value=/^date/]', "[key.argument.name='type']:has(Literal[value=/^date/])"].map((isDate) => ({
          selector: `VElement[rawName=/^(v-text-field|VTextField|input)$/] > VStartTag > VAttribute${isDate}`,
          message: 'Write <DateField>: a plain one takes "26" for the year 26.',
        })),
      ],
    },
  },
  {
    files: ['src/**/*.vue'],
    ignores: ['src/core/**'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "ImportDeclaration[importKind='value'][source.value=/(CustomModal|DialogFrame).vue$/]",
          message: 'Call openDialog with a component whose root is an AppDialog.',
        },
      ],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/core/storage/**', ...tests],
    rules: {
      'no-restricted-globals': [
        'error',
        ...['localStorage', 'sessionStorage'].map((name) => ({ name, message: 'Give the key a name in `stored`.' })),
      ],
    },
  },
  {
    files: ['src/*/**/*.{ts,vue}'],
    // These make the session, and work while there is none.
    ignores: ['src/core/**', 'src/store/**', 'src/session/**', 'src/shared/access/**', ...tests],
    rules: {
      'no-restricted-properties': [
        'error',
        ...barred(
          'Storage',
          'getCurrentStore getCurrentStoreDB getCurrentStoreID getCurrentUser',
          'Use the getters in a screen, storeDB(), currentStore() or actingUser() in a request.',
        ),
        ...barred('Storage', 'getItem saveItem removeItem', 'Give the key a name in `stored`.'),
        ...barred('router', 'push replace', 'Use goTo, so that the compiler checks the name.'),
        ...barred('route', 'query params', 'Use addressValue or useAddressState.'),
      ],
    },
  },
)

/**
 * Makes one entry of `no-restricted-properties` for each name in a list separated by single
 * spaces: 'push replace' on 'router' gives two entries, router.push and router.replace, with the
 * same message. The rule compares the name written before the dot, so the same object under
 * another variable name is not caught. As a function declaration it is hoisted, which lets the
 * configuration above call it; a `const` here would throw on loading.
 */
function barred(object, properties, message) {
  return properties.split(' ').map((property) => ({ object, property, message }))
}
