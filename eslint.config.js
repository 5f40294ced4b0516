import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

const belowPrograms = [
  'components',
  'services',
  'utils',
  'design',
  'constants',
  'config',
  'trace',
  'framework',
  'phone',
]

/**
 * Folders of src/ from top to bottom, each with the folders whose modules it may import.
 * @type {Record<string, string[]>}
 */
const mayUse = {
  main: ['pages', 'designer', 'outside', ...belowPrograms],
  designer: belowPrograms,
  outside: belowPrograms,
  pages: ['components', 'design'],
  components: ['utils', 'design', 'config', 'phone'],
  services: ['framework', 'design', 'constants'],
  utils: ['framework', 'phone', 'design', 'config'],
  constants: ['framework', 'design', 'config'],
  config: ['design'],
  design: [],
  trace: ['phone'],
  framework: ['phone'],
  phone: [],
}

const folders = Object.keys(mayUse)

/** Types may cross the folders: they vanish in the build, and the registries are typed by them. */
const restrictImports = (/** @type {string[]} */ folders) => ({
  '@typescript-eslint/no-restricted-imports': /** @type {['error', object]} */ ([
    'error',
    {
      patterns: [
        {
          regex: `^(@/|(\\.\\./)+(src/)?)(${folders.join('|')})(/|$)`,
          allowTypeImports: true,
          message:
            'Modules import only from the folders below theirs; pages and services are reached by name.',
        },
      ],
    },
  ]),
})

const folderRules = Object.entries(mayUse).map(([folder, allowed]) => ({
  files: [`src/${folder}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts', '**/testing.ts'],
  rules: restrictImports(folders.filter((other) => other !== folder && !allowed.includes(other))),
}))

export default tseslint.config(
  { ignores: ['dist', 'data', '.cache'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
  },
  {
    rules: {
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      '@typescript-eslint/consistent-type-imports': ['error', { disallowTypeAnnotations: false }],
      // The registries' interfaces are filled by the index files that declare their members.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'always' }],
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "ExportDefaultDeclaration Property[key.name='event'] > FunctionExpression:not([returnType])",
          message: 'Write "event(): EventHandlers", or a misspelt event goes unnoticed.',
        },
      ],
      'vue/multi-word-component-names': 'off',
      'vue/no-reserved-component-names': ['error', { htmlElementCaseSensitive: true }],
      'vue/order-in-components': 'error',
    },
  },
  {
    // Small components that a measurement or a test needs for itself.
    files: ['**/*.ts'],
    rules: { 'vue/one-component-per-file': 'off', 'vue/require-default-prop': 'off' },
  },
  ...folderRules,
  {
    files: ['gateway/**/*.ts'],
    rules: restrictImports(folders.filter((folder) => !['design', 'constants'].includes(folder))),
  },
  prettier,
)
