import { shallowRef } from 'vue'

/** What a document that was started ahead loads to become a page. */
export interface PageFiles {
  script: string
  imports: string[]
  styles: string[]
}

/** All pages by name, once the list is here. */
export const pageFiles = shallowRef<Record<string, PageFiles | undefined>>()

export async function loadPageFiles() {
  const response = await fetch(`${import.meta.env.BASE_URL}pages.json`)
  if (!response.ok) throw new Error(`The list of pages answered ${response.status}.`)
  pageFiles.value = await response.json()
}

/** People mostly go back and forth between a few pages. */
const RECENT = 5
let recent: PageFiles[] = []

/** What a page loads that is being opened. It is remembered as one that is likely to come again. */
export function filesToOpen(address: string) {
  const files = pageFiles.value![address]!
  recent = [files, ...recent.filter((other) => other !== files)].slice(0, RECENT)
  return files
}

export const recentScripts = () => [...new Set(recent.flatMap(({ script, imports }) => [...imports, script]))]
