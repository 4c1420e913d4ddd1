import { basename } from 'node:path'
import { globSync } from 'tinyglobby'

/** The files of all pages by name: `members/member_detail_index.page.vue` is the page `member_detail_index`. */
export function findPages(root: string, { withTestPages }: { withTestPages: boolean }) {
  const pages = new Map<string, string>()
  const ignore = ['**/node_modules/**', 'dist*/**', ...(withTestPages ? [] : ['tests/**', '**/*.dev.page.vue'])]
  for (const file of globSync('**/*.page.vue', { cwd: root, ignore }).sort()) {
    const name = basename(file, '.page.vue').replace(/\.dev$/, '')
    const twin = pages.get(name)
    if (twin) throw new Error(`Two pages are called ${name}: ${twin} and ${file}`)
    pages.set(name, file)
  }
  return pages
}
