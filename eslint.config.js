import { readdirSync } from 'node:fs'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import tseslint from 'typescript-eslint'

const tooling = ['i18n', 'widget', 'build', 'scripts', 'tests', 'dist', 'dist-test', 'node_modules', 'demo-backend']
const shared = ['core', 'controls', 'checkout', 'shell']
const domains = readdirSync('.', { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && !entry.name.startsWith('.'))
  .map((entry) => entry.name)
  .filter((name) => !tooling.includes(name) && !shared.includes(name))

/** The one exception among the domains: purchasing uses the document editor of stock. */
const buildsOn = { purchasing: 'stock' }

/** Dependencies point one way: domains → checkout → controls → core. Nobody reaches into the shell but for its types. */
function mayNotUse(folder, others) {
  const reached = others.filter((name) => name !== folder).join('|')
  // `core/` has a folder `shell/` of its own, one step up from its other folders.
  const outside = folder === 'core' ? '(@/|(\\.\\./){2,})' : '(@/|(\\.\\./)+)'
  return {
    files: [`${folder}/**/*.{ts,vue}`],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: `^${outside}(${reached})(/|$)`,
              message: `${folder}/ may not depend on this folder: domains reach each other by page name, and what two need moves down.`,
            },
            {
              regex: `^${outside}shell/`,
              allowTypeImports: true,
              message: 'The shell is another program: only its types may be used.',
            },
          ],
        },
      ],
    },
  }
}

const otherSpellings = [
  {
    selector: "BinaryExpression[operator=/^[!=]==$/][left.callee.name='String']",
    message: 'Compare ids and codes with isCode.',
  },
  {
    selector: "BinaryExpression[operator=/^[!=]==$/][left.callee.name='Number'][right.value>0]",
    message: 'Compare ids and codes with isCode.',
  },
  { selector: "MemberExpression[object.name='$session'][property.name='getSession']", message: 'Use currentSession.' },
  { selector: "MemberExpression[object.name='$reloadPage'][property.name=/^addEvent/]", message: 'Use useReload.' },
  { selector: "MemberExpression[object.name='$utils']", message: 'Import the helper from its own module.' },
]

/** WebKit hangs for good when a frame is removed whose module still waits at its top level. */
const noTopLevelAwait = {
  create(context) {
    const report = (node) => context.report({ node, message: 'Await in a function: WebKit hangs on this.' })
    return {
      'AwaitExpression:not(:function AwaitExpression)': report,
      'ForOfStatement[await=true]:not(:function ForOfStatement)': report,
    }
  },
}

export default defineConfig(
  globalIgnores(['dist*/', 'test-results', 'playwright-report', 'components.d.ts', 'i18n/keys.d.ts']),
  tseslint.configs.recommended,
  vue.configs['flat/recommended-error'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
    rules: {
      // Pages and the protocol's shared controls carry names that other parts know them by.
      'vue/multi-word-component-names': 'off',
      'vue/component-tags-order': 'off',
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/require-default-prop': 'off',
      // Editors change fields of the object that their host shares with them.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
    },
  },
  {
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'no-console': ['error', { allow: ['error', 'warn', 'info'] }],
      eqeqeq: ['error', 'always'],
    },
  },
  {
    // Things that can be written in two ways are written in one.
    files: [...domains, 'checkout', 'controls'].map((folder) => `${folder}/**/*.{ts,vue}`),
    rules: {
      'no-restricted-syntax': ['error', ...otherSpellings],
      'vue/no-restricted-syntax': ['error', ...otherSpellings],
    },
  },
  {
    files: [...domains, ...shared].map((folder) => `${folder}/**/*.{ts,vue}`),
    ignores: ['**/*.test.ts'],
    plugins: { app: { rules: { 'no-top-level-await': noTopLevelAwait } } },
    rules: { 'app/no-top-level-await': 'error' },
  },
  { files: ['scripts/**'], rules: { 'no-console': 'off' } },
  ...domains.map((domain) =>
    mayNotUse(domain, [...domains.filter((other) => other !== buildsOn[domain]), 'demo-backend']),
  ),
  mayNotUse('checkout', [...domains, 'demo-backend']),
  mayNotUse('controls', [...domains, 'checkout', 'demo-backend']),
  mayNotUse('core', [...domains, 'checkout', 'controls', 'demo-backend']),
  mayNotUse('shell', [...domains, 'checkout', 'controls', 'core', 'demo-backend']),
  prettier,
)
