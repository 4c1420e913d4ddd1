// Printers take simple markup, and the print log shows it: line breaks, bold text, sizes and alignment.

import type { PrintTextStyleEntry } from '@/settings/printing/templates/templates'

/** A line of markup. Empty and `false` ones are left out. */
export type Line = string | false | undefined

/** A line break in a note or an option would print a line of its own, which could pass for a total. */
const inOneLine = (text: string) => text.replace(/[\n\v\f\r\u0085\u2028\u2029]+/g, ' ')

export const escaped = (text: string) =>
  inOneLine(text).replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')
export const bold = (text: string) => `<b>${escaped(text)}</b>`
export const pair = (name: string, value: string | number | undefined) =>
  value !== undefined && value !== '' && escaped(`${name}: ${value}`)

/** An aligned line ends by itself, and needs no break after it. */
export const sheet = (...lines: Line[]) => lines.filter(Boolean).join('<br>').replaceAll('</div><br>', '</div>')

const ALIGNMENTS: Record<number, string> = { 2: 'center', 3: 'right' }

export function styled(markup: Line, { size = 1, align = 1 }: Partial<PrintTextStyleEntry> = {}) {
  if (!markup) return false
  const steps = Math.min(Math.max(size - 1, 0), 3)
  const sized = size < 1 ? `<small>${markup}</small>` : '<big>'.repeat(steps) + markup + '</big>'.repeat(steps)
  return ALIGNMENTS[align] ? `<div align="${ALIGNMENTS[align]}">${sized}</div>` : sized
}
