import type { Tone } from '@/controls/layout/StatusTag.vue'

export interface SelectorEntry {
  key: PropertyKey
  title: string
  label: string
  /** Whether the document has it. It is read while the sheet is open, so it follows the user's taps. */
  isChosen: () => boolean
  tag: () => { text: string; tone: Tone } | false
  select: () => unknown
}

/** What a `SelectorSheet` offers. */
export interface Selector {
  title: string
  subtitle: string
  placeholder: string
  /** The search that the sheet opens with. */
  keyword?: string
  /** Instead of the usual text of an empty list. */
  noData?: string
  /** Whether entries come page by page, instead of all in one request. */
  isPaged?: boolean
  /** Where there is nothing to choose: leads to the page that adds an entry. */
  add?: { label: string; open: () => unknown }
  fetch: (keyword: string, start: number, length: number) => Promise<SelectorEntry[]>
}

/** Joins the parts of an entry's label that are not empty. */
export const labelOf = (...parts: unknown[]) => parts.filter(Boolean).join(' / ')
