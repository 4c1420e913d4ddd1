import { isCode, type Code } from '@/core/values/codes'
import { plainDigits } from '@/core/values/digits'

type Tag = Code | null | undefined

/** A task without a `Tag` is a draft. */
export const isDraft = ({ Tag }: { Tag?: Tag }) => isCode(Tag || 0, 0)

export function taskState(task: { Tag?: Tag }) {
  if (isDraft(task)) return { name: 'draft', tone: 'warning' } as const
  if (isCode(task.Tag, 2)) return { name: 'sendFail', tone: 'danger' } as const
  return { name: 'sent', tone: 'success' } as const
}

/** Unlike a task, a template without a `Tag` is not in state 0: nobody has approved it. */
export function reviewState({ Tag, nTag }: { Tag?: Tag; nTag?: Tag }) {
  if (isCode(Tag ?? nTag, 0)) return { name: 'approved', tone: 'success' } as const
  if (isCode(Tag ?? nTag, 2)) return { name: 'rejected', tone: 'danger' } as const
  return { name: 'reviewing', tone: 'warning' } as const
}

/** Splits at semicolons, commas and line breaks, also those of Chinese and Arabic keyboards. Repeated numbers stay. */
export const splitRecipients = (text: string) =>
  text
    .split(/[;,；，、؛،\r\n]/)
    .map((number) => plainDigits(number).trim())
    .filter(Boolean)

/** The provider takes a template as one line. */
export const joinLines = (content: string) => content.replace(/[\r\n]/g, '')

export function searchTemplates<Template extends { TemplateName?: string; Content?: string }>(
  templates: Template[],
  keyword: string,
) {
  const wanted = keyword.trim().toLowerCase()
  return templates.filter(({ TemplateName, Content }) =>
    [TemplateName, Content].some((text) => (text ?? '').toLowerCase().includes(wanted)),
  )
}
