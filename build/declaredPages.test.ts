import { readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import ts from 'typescript'
import { expect, it } from 'vitest'
import { findPages } from './findPages.ts'

/** The members of `interface Pages` in one file. */
function namesIn(node: ts.Node): string[] {
  if (ts.isInterfaceDeclaration(node) && node.name.text === 'Pages') {
    return node.members.map(({ name }) => (name && 'text' in name ? name.text : ''))
  }
  const names: string[] = []
  node.forEachChild((child) => void names.push(...namesIn(child)))
  return names
}

const declared = globSync('*/**/*.d.ts', { ignore: ['node_modules/**', 'dist*/**', 'i18n/**'] })
  .sort()
  .flatMap((file) =>
    namesIn(ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest)).map((name) => ({
      name,
      domain: file.split('/')[0],
    })),
  )
const built = findPages('.', { withTestPages: true })

it('declares every page once, in the domain that holds its file', () => {
  const domainsOf = (page: string) => declared.filter(({ name }) => name === page).map(({ domain }) => domain)
  const names = new Set([...built.keys(), ...declared.map(({ name }) => name)])
  const wrong = [...names].flatMap((name) => {
    const domains = domainsOf(name)
    const home = built.get(name)?.split('/')[0] ?? domains[0]
    return domains.join() === home ? [] : `${name} belongs in ${home}/pages.d.ts only, found in [${domains.join(', ')}]`
  })
  expect(wrong).toEqual([])
})

// The report lists these as "todo".
for (const { name, domain } of declared) if (!built.has(name)) it.todo(`${domain}: the page ${name} is not built yet`)
