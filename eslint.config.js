import compat from 'eslint-plugin-compat'
import sortImports from 'eslint-plugin-simple-import-sort'
import vue from 'eslint-plugin-vue'
import { readFileSync } from 'node:fs'
import ts from 'typescript-eslint'

/** The client's rooms from the ground up: each may use what stands before it, none what comes after. */
const ROOMS = [
  'platform',
  'server',
  'facts',
  'pages',
  'openPage',
  'ui',
  'account',
  'pictures',
  'people',
  'attributes',
  'editor',
  'forwarding',
  'export',
  'articles',
  'feed',
  'shop',
  'contacts',
  'mine',
  'orders',
  'messaging',
  'launch',
  'legacy',
  'a_js',
  'jxmo_js',
  'jxmo_js_ruv',
]

const oneWay = ROOMS.map((room, index) => ({
  files: [`src/${room}/**`, `src/${room}.ts`],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          { regex: '^\\.\\./', message: 'Name the room: @/room/…' },
          {
            regex: `^@/(${ROOMS.slice(index + 1).join('|') || '-'})(/|$)`,
            message: 'Imports point one way, towards platform/. Screens open one another with openPage.',
          },
        ],
      },
    ],
  },
}))

export default ts.config(
  { ignores: ['build/', 'data/', 'node_modules/', 'test-results/', 'playwright-report/'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    // What the client calls is there on the phones that package.json names, or `src/platform/older.ts` brings it.
    files: ['src/**'],
    ignores: ['**/*.test.ts'],
    ...compat.configs['flat/recommended'],
    settings: {
      // Said here as well, so that the linter's cache ends with a change.
      targets: JSON.parse(readFileSync('package.json', 'utf8')).browserslist,
      lintAllEsApis: true,
      polyfills: ['AbortSignal.any', 'AbortSignal.timeout', 'Array.findLast', 'Object.hasOwn', 'URL.canParse'],
    },
    rules: {
      'compat/compat': 'error',
      // Too new as well, and not known to the plugin.
      'no-restricted-properties': [
        'error',
        ...['Promise.withResolvers', 'Promise.try', 'Object.groupBy', 'Map.groupBy', 'Array.fromAsync', 'URL.parse']
          .map((name) => name.split('.'))
          .map(([object, property]) => ({ object, property })),
      ],
      // Whoever forgets the import would get the browser's own.
      'no-restricted-globals': [
        'error',
        ...['alert', 'confirm', 'prompt'].map((name) => ({ name, message: 'Import it from @/platform/dialogs.' })),
      ],
    },
  },
  {
    plugins: { sortImports },
    rules: {
      // What is installed comes first, then the rooms, then the neighbours.
      'sortImports/imports': ['error', { groups: [['^\\u0000', '^vue$', '^@?\\w', '^@/', '^\\.']] }],
      // Pages are named after the product's own page names, not after component conventions.
      'vue/multi-word-component-names': 'off',
      // Layout is the formatter's.
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
      'vue/attributes-order': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      // A form goes whole to its parts, which fill it in.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', caughtErrors: 'none' }],
    },
  },
  ...oneWay,
)
