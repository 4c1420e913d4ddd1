import { isCode, type Code } from '@/core/values/codes'
import type { Category, MemberTag, ValueForm } from './tags'

export type ValueKind = 'date' | 'text' | 'picture'

const KINDS: Partial<Record<Code, 'choice' | ValueKind>> = {
  0: 'choice',
  1: 'choice',
  2: 'date',
  3: 'text',
  4: 'picture',
}

export const kindOf = ({ MemberTagType }: Pick<Category, 'MemberTagType'>) => KINDS[MemberTagType]

/**
 * Returns the fields that write a category's value; an empty value deletes it. The backend takes a date as type 3 and
 * a text as type 2, the reverse of how it sends them.
 */
export function valueFields(kind: ValueKind, value: string): Omit<ValueForm, 'TagNO'> {
  const MemberTagMemo = value.trim()
  const UpdateFlag = MemberTagMemo ? 'I' : 'D'
  switch (kind) {
    case 'date':
      return { MemberTagType: 3, MemberTagMemo, ...(!MemberTagMemo && { UpdateFlag }) }
    case 'text':
      return { MemberTagType: 2, MemberTagMemo, UpdateFlag }
    case 'picture':
      return { MemberTagType: 4, ...(MemberTagMemo && { MemberTagMemo }), UpdateFlag }
  }
}

function groupOf({ CateNO, CateDesc }: MemberTag, tags: MemberTag[]) {
  const listed = tags.filter((tag) => isCode(CateNO, tag.CateNO, tag.TagNO))
  const isPicture = (tag: MemberTag) => kindOf(tag) === 'picture'
  const wordsOf = (tag: MemberTag) => [isCode(tag.CateNO, CateNO) && tag.TagDesc, tag.MemberTagMemo]
  return {
    CateNO,
    CateDesc,
    chips: listed
      .filter((tag) => !isPicture(tag))
      .map((tag) => wordsOf(tag).filter(Boolean).join(' '))
      .filter(Boolean),
    pictures: listed.filter(isPicture).flatMap(({ MemberTagMemo }) => MemberTagMemo || []),
  }
}

/** Returns what the member has under a top-level category, in one group per category below it. */
export function tagGroups(top: Code, memberTags: MemberTag[]) {
  const tags = memberTags.filter(({ CateUpNO, TagNO }) => isCode(top, CateUpNO, TagNO))
  const firsts = tags.filter((tag) => tag === tags.find(({ CateNO }) => isCode(CateNO, tag.CateNO)))
  const areNumbered = firsts.every(({ CateNO }) => /^\d+$/.test(String(CateNO)))
  if (areNumbered) firsts.sort((a, b) => Number(a.CateNO) - Number(b.CateNO))
  return firsts.map((first) => groupOf(first, tags))
}
