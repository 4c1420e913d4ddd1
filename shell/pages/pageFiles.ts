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
