// Finds promises that nobody awaits, in the named folders or everywhere. Mark a deliberate one with `void`.
//
// This is typescript-eslint's rule, run apart from the other lint rules: within ESLint, TypeScript would rebuild its
// program for every .vue file. Here one program holds the script of each `Name.vue` as `Name.vue.ts`.
import { readFileSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import { Linter } from 'eslint'
import { globSync } from 'tinyglobby'
import ts from 'typescript'
import tseslint from 'typescript-eslint'
import { parse } from 'vue/compiler-sfc'

/** A component's scripts, each on the line where it stands in the file. */
function scriptOf(file) {
  const { script, scriptSetup } = parse(readFileSync(file, 'utf8')).descriptor
  const lines = []
  for (const { content, loc } of [script, scriptSetup].filter(Boolean)) {
    content.split('\n').forEach((line, index) => (lines[loc.start.line - 1 + index] = line))
  }
  return `${lines.join('\n')}\nexport {}`
}

const files = globSync('**/*.{ts,vue}', { absolute: true, ignore: ['node_modules', 'dist*'] })
const asScript = (file) => file.replace(/\.vue$/, '.vue.ts')
const scripts = new Map(files.filter((file) => file.endsWith('.vue')).map((file) => [asScript(file), scriptOf(file)]))

const { options } = ts.parseJsonConfigFileContent(
  ts.readConfigFile('tsconfig.json', ts.sys.readFile).config,
  ts.sys,
  process.cwd(),
)
const host = ts.createCompilerHost(options, true)
host.fileExists = (file) => scripts.has(file) || ts.sys.fileExists(file)
host.readFile = (file) => scripts.get(file) ?? ts.sys.readFile(file)
const program = ts.createProgram(files.map(asScript), options, host)

const config = {
  files: ['**/*.ts'],
  linterOptions: { reportUnusedDisableDirectives: false },
  languageOptions: { parser: tseslint.parser, parserOptions: { programs: [program] } },
  plugins: { '@typescript-eslint': tseslint.plugin },
  rules: { '@typescript-eslint/no-floating-promises': 'error' },
}

const linter = new Linter()
const places = process.argv.slice(2).map((place) => resolve(place))
const isAsked = (file) => !places.length || places.some((place) => !relative(place, file).startsWith('..'))
for (const file of files.filter(isAsked)) {
  const { fileName, text } = program.getSourceFile(asScript(file))
  for (const { line, message, ruleId, fatal } of linter.verify(text, config, fileName)) {
    if (!fatal && !(ruleId in config.rules)) continue // a comment that switches off a rule of the other lint run
    console.error(`${relative('.', file)}:${line} ${fatal ? message : 'Await this promise, or mark it with `void`.'}`)
    process.exitCode = 1
  }
}
