import { readFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import { globSync } from 'tinyglobby'
import type { Plugin } from 'vite'
import { writeDeclarations } from './declarations.ts'
import { composeMarketingTexts, type MarketingGuide } from '../i18n/marketingTexts.ts'
import { featureNamespaces, mergeInto, type Catalogue } from '../i18n/merge.ts'

const TEXTS = 'virtual:texts'
const MARKETING_GUIDES = 'overseas-marketing-guides.json'

/** The merged texts of every locale: its folder's files in path order, then the feature files, which win. */
export function readCatalogues(folder: string) {
  const read = (file: string): Catalogue => JSON.parse(readFileSync(resolve(folder, file), 'utf8'))
  const catalogues: Record<string, Catalogue> = {}
  for (const file of globSync('*/*.json', { cwd: folder }).sort()) {
    const locale = file.split('/')[0]!
    mergeInto((catalogues[locale] ??= {}), read(file))
  }
  // The privacy policies are long, and read by their own page alone.
  for (const file of globSync('*.json', { cwd: folder, ignore: 'privacy-content.json' }).sort()) {
    for (const [locale, texts] of Object.entries(read(file))) {
      const namespaces =
        file === MARKETING_GUIDES
          ? composeMarketingTexts(texts as MarketingGuide)
          : featureNamespaces(basename(file, '.json'), texts as Catalogue)
      mergeInto((catalogues[locale] ??= {}), namespaces)
    }
  }
  // The purchase pages know their one table of texts under two names.
  for (const texts of Object.values(catalogues)) if (texts.purchase) texts['purchase-in'] = texts.purchase
  return catalogues
}

/** All texts of a group with their keys, which start below the group. */
const textsIn = (group: Catalogue): Array<[key: string, text: string]> =>
  Object.entries(group).flatMap(([name, value]): Array<[string, string]> =>
    isGroup(value) ? textsIn(value).map(([key, text]) => [`${name}.${key}`, text]) : [[name, String(value ?? '')]],
  )

const isGroup = (value: unknown): value is Catalogue => typeof value === 'object' && !!value && !Array.isArray(value)

/** Writes `keys.d.ts`: every key with the names of its placeholders, so that a misspelt one does not compile. */
function declareTexts(folder: string, catalogues: Record<string, Catalogue>) {
  // English has every key, but some of its texts may still be empty.
  const chinese = new Map(textsIn(catalogues['zh-CN'] ?? {}))
  const all: string[] = []
  const groups = new Map<string, string[]>()
  for (const [key, english] of textsIn(catalogues['en-US'] ?? {})) {
    const names = new Set((english || chinese.get(key))?.match(/(?<=\{)\w+(?=\})/g))
    const type = [...names].map((name) => `'${name}'`).join(' | ') || 'null'
    all.push(`  ${JSON.stringify(key)}: ${type}`)
    for (const { index } of key.matchAll(/\./g)) {
      const group = key.slice(0, index)
      if (!groups.has(group)) groups.set(group, [])
      groups.get(group)?.push(`    ${JSON.stringify(key.slice(index + 1))}: ${type}`)
    }
  }
  const grouped = [...groups].flatMap(([group, members]) => [`  ${JSON.stringify(group)}: {`, ...members, '  }'])
  const lines = ['export interface Texts {', ...all, '}', 'export interface TextGroups {', ...grouped, '}']
  writeDeclarations(resolve(folder, 'keys.d.ts'), `// Written by build/texts.ts.\n${lines.join('\n')}\n`)
}

/** In French a blank stands before these signs, where no line may break. The files hold ordinary blanks. */
export const bindSigns = (text: string) => text.replace(/ (?=[:;?!%])/g, '\u00a0')

/** `virtual:texts` offers one loader per locale, so that a page fetches only the languages that it shows. */
export function texts(): Plugin {
  let folder: string
  let catalogues: Record<string, Catalogue> | undefined
  const all = () => (catalogues ??= readCatalogues(folder))

  return {
    name: 'texts',
    configResolved(config) {
      folder = resolve(config.root, 'i18n')
      declareTexts(folder, all())
    },
    resolveId: (id) => (id.startsWith(TEXTS) ? `\0${id}` : undefined),
    load(id) {
      if (!id.startsWith(`\0${TEXTS}`)) return
      const locale = id.slice(TEXTS.length + 2)
      if (locale) {
        const json = JSON.stringify(all()[locale])
        return `export default JSON.parse(${JSON.stringify(locale === 'fr-FR' ? bindSigns(json) : json)})`
      }
      const loaders = Object.keys(all()).map((name) => `'${name}': () => import('${TEXTS}/${name}')`)
      return `export default { ${loaders.join(', ')} }`
    },
    hotUpdate({ file, server }) {
      if (!file.startsWith(folder) || !file.endsWith('.json')) return
      catalogues = undefined
      declareTexts(folder, all())
      server.moduleGraph.invalidateAll()
      server.ws.send({ type: 'full-reload' })
      return []
    },
  }
}
