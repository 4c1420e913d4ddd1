import { readFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import type { Plugin } from 'vite'
import { findPages } from './findPages.ts'

/** What a document that is running already has to load to become a page. */
export interface PageFiles {
  script: string
  /** The scripts that the first one imports and the document lacks: loaded along with it instead of after it. */
  imports: string[]
  /** Those that the document lacks, too. */
  styles: string[]
}

const ENTRY = '/@page/'

/**
 * Gives every `*.page.vue` a document of its own, `<page name>.html`, made from `widget/page.html`, and lists in
 * `pages.json` what the shell's reserve documents load instead. Pages below `tests/` and `*.dev.page.vue` are left
 * out of the app that ships.
 */
export function pages(): Plugin {
  let root: string
  let base: string
  let withTestPages: boolean
  let all: Map<string, string>
  const nameOf = (id: string, ending: string) => basename(id.split('?')[0]!, ending)
  const template = (name: string) =>
    readFileSync(resolve(root, 'widget/page.html'), 'utf8').replace('/core/start/reserve.ts', `${ENTRY}${name}.js`)

  return {
    name: 'pages',
    enforce: 'pre',

    config(config, { mode }) {
      root = config.root ?? process.cwd()
      withTestPages = mode !== 'production'
      all = findPages(root, { withTestPages })
      const documents = [...all.keys()].map((name) => [name, resolve(root, `${name}.html`)])
      return {
        build: {
          rolldownOptions: {
            input: {
              index: 'index.html',
              reserve: 'reserve.html',
              ...(withTestPages && { bare: 'tests/bench/bare.html' }),
              ...Object.fromEntries(documents),
            },
          },
        },
      }
    },

    configResolved(config) {
      base = config.base
    },

    resolveId(id) {
      if (id.startsWith(ENTRY)) return id
      if (id.endsWith('.html') && (all.has(nameOf(id, '.html')) || nameOf(id, '.html') === 'reserve')) {
        return resolve(root, basename(id))
      }
    },

    load(id) {
      if (id.startsWith(ENTRY)) {
        const name = nameOf(id, '.js')
        const file = all.get(name)
        if (!file) return
        const origin = `{ name: '${name}', script: import.meta.url }`
        return `import Page from '/${file}'\nimport { startPage } from '/core/start/page.ts'\nstartPage(Page, ${origin})\n`
      }
      if (!id.endsWith('.html')) return
      if (id === resolve(root, 'reserve.html')) return readFileSync(resolve(root, 'widget/page.html'), 'utf8')
      if (id === resolve(root, `${nameOf(id, '.html')}.html`) && all.has(nameOf(id, '.html'))) {
        return template(nameOf(id, '.html'))
      }
    },

    configureServer(server) {
      server.watcher.on('all', (event, file) => {
        if (!file.endsWith('.page.vue') || event === 'change') return
        all = findPages(root, { withTestPages })
      })
      server.middlewares.use(async (request, response, next) => {
        const path = request.url!.split('?')[0]!.replace(base, '/')
        if (path === '/pages.json') {
          const list = [...all.keys()].map((name) => [
            name,
            { script: `${base}${ENTRY.slice(1)}${name}.js`, imports: [], styles: [] },
          ])
          response.setHeader('Content-Type', 'application/json').end(JSON.stringify(Object.fromEntries(list)))
          return
        }
        const name = nameOf(path, '.html')
        if (!path.endsWith('.html') || (name !== 'reserve' && !all.has(name))) return next()
        const html = name === 'reserve' ? readFileSync(resolve(root, 'widget/page.html'), 'utf8') : template(name)
        response.setHeader('Content-Type', 'text/html').end(await server.transformIndexHtml(path, html))
      })
    },

    configurePreviewServer(server) {
      // These files are named after their content, so that documents share them without asking again.
      server.middlewares.use(`${base}app`, (_request, response, next) => {
        response.setHeader('Cache-Control', 'public, max-age=31536000, immutable')
        next()
      })
    },

    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        /** A script behind all that it imports: in this order their styles win over each other as they should. */
        const withImports = (fileName: string, found = new Set<string>()) => {
          const chunk = bundle[fileName]
          if (chunk?.type !== 'chunk' || found.has(fileName)) return found
          for (const next of chunk.imports) withImports(next, found)
          return found.add(fileName)
        }
        const stylesOf = (fileName: string) => {
          const chunk = bundle[fileName]
          return chunk?.type === 'chunk' ? [...(chunk.viteMetadata?.importedCss ?? [])] : []
        }
        const addresses = (files: string[]) => [...new Set(files)].map((file) => base + file)
        const reserve = Object.values(bundle).find((file) => file.type === 'chunk' && file.name === 'reserve')
        const loadedAhead = withImports(reserve!.fileName)
        const stylesAhead = new Set([...loadedAhead].flatMap(stylesOf))
        const files: Record<string, PageFiles> = {}
        for (const chunk of Object.values(bundle)) {
          if (chunk.type !== 'chunk' || !chunk.isEntry || !all.has(chunk.name)) continue
          const scripts = [...withImports(chunk.fileName)]
          files[chunk.name] = {
            script: base + chunk.fileName,
            imports: addresses(scripts.slice(0, -1).filter((script) => !loadedAhead.has(script))),
            styles: addresses(scripts.flatMap(stylesOf).filter((style) => !stylesAhead.has(style))),
          }
        }
        this.emitFile({ type: 'asset', fileName: 'pages.json', source: JSON.stringify(files) })
      },
    },
  }
}
