import { basename } from 'node:path'
import { VantResolver } from '@vant/auto-import-resolver'
import { globSync } from 'tinyglobby'
import type { Plugin } from 'vite'
import unplugin from 'unplugin-vue-components/vite'
import { writeDeclarations } from './declarations.ts'

const DECLARATIONS = 'components.d.ts'

const pascalCase = (name: string) => name.replace(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase())

/** The components that every screen may use by tag: `tessarel-price.vue` is `<tessarel-price>`. */
function findShared() {
  const files = globSync(['controls/**/*.vue', 'checkout/**/*.vue'], {
    ignore: ['**/*.page.vue', '**/*.example.vue'],
  }).sort()
  return new Map(files.map((file) => [pascalCase(basename(file, '.vue')), file]))
}

/** Keeps the types of the shared components in step, so that a misspelt tag or property does not compile. */
export function declareComponents() {
  const members = [...findShared()].map(([name, file]) => `    ${name}: typeof import('./${file}')['default']`)
  const text = `// Written by build/components.ts.
import 'vant'

declare module 'vue' {
  export interface GlobalComponents {
${members.join('\n')}
  }
}
`
  writeDeclarations(DECLARATIONS, text)
}

/** The modules of Vant that tags turn into. No source file imports them, so Vite can't find them by itself. */
export function kitModules() {
  const styles = globSync('vant/es/*/style/index.mjs', { cwd: 'node_modules' })
  return ['vant/es', ...styles.map((file) => file.replace(/\.mjs$/, ''))]
}

/** Turns the tags of shared components and of the control kit into imports of the page that uses them. */
export function components(): Plugin[] {
  let shared = findShared()
  const resolveShared = (name: string) => {
    if (!shared.has(name)) shared = findShared()
    const file = shared.get(name)
    return file && `/${file}`
  }
  declareComponents()
  return [unplugin({ dts: false, dirs: [], resolvers: [VantResolver(), resolveShared] }) as Plugin]
}
