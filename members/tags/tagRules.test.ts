/*
 * Checks which fields are posted for a category's value, and how a member's tags are grouped below
 * a top-level category.
 */
import { expect, it } from 'vitest'
import { tagGroups, valueFields, type ValueKind } from './tagRules'
import type { MemberTag } from './tags'

// A date carries an `UpdateFlag` only when it is deleted, and a deleted picture has no
// `MemberTagMemo` key at all.
it.each<[ValueKind, string, object]>([
  ['date', '2020-02-29', { MemberTagType: 3, MemberTagMemo: '2020-02-29' }],
  ['date', '', { MemberTagType: 3, MemberTagMemo: '', UpdateFlag: 'D' }],
  ['text', ' No nuts ', { MemberTagType: 2, MemberTagMemo: 'No nuts', UpdateFlag: 'I' }],
  ['text', '  ', { MemberTagType: 2, MemberTagMemo: '', UpdateFlag: 'D' }],
  ['picture', '/a.png', { MemberTagType: 4, MemberTagMemo: '/a.png', UpdateFlag: 'I' }],
  ['picture', '', { MemberTagType: 4, UpdateFlag: 'D' }],
])('writes the %s "%s"', (kind, value, fields) => expect(valueFields(kind, value)).toStrictEqual(fields))

/**
 * By default a tag is a plain choice below category 1, the one that the cases ask for.
 */
const tagOf = (CateNO: string, TagDesc: string, more: Partial<MemberTag> = {}): MemberTag => ({
  CateNO,
  CateDesc: `Group ${CateNO}`,
  CateUpNO: 1,
  TagNO: TagDesc,
  TagDesc,
  MemberTagType: 1,
  MemberTagMemo: null,
  ...more,
})

// Sorted as texts, "10" would come before "9". In the last case, "x" belongs to category 3 but has
// the `TagNO` 2, so it shows up in both groups: as "x" in group 2 and, with its description, as "b
// x" in group 3. "c" is kept because its `TagNO` equals the top category, although its `CateUpNO`
// is 0.
it.each([
  {
    name: 'by rising number, without those of other categories',
    tags: [tagOf('10', 'a'), tagOf('9', 'b'), tagOf('10', 'c'), tagOf('8', 'd', { CateUpNO: 2 })],
    groups: [{ chips: ['b'] }, { CateDesc: 'Group 10', chips: ['a', 'c'] }],
  },
  {
    name: 'as they come, if the codes are not numbers',
    tags: [tagOf('K2', 'a'), tagOf('K1', 'b')],
    groups: [{ chips: ['a'] }, { chips: ['b'] }],
  },
  {
    name: 'with values and pictures',
    tags: [
      tagOf('2', 'Avoid', { MemberTagType: 3, MemberTagMemo: 'Nuts' }),
      tagOf('3', '', { MemberTagType: '4', MemberTagMemo: '/a.png' }),
    ],
    groups: [
      { chips: ['Avoid Nuts'], pictures: [] },
      { chips: [], pictures: ['/a.png'] },
    ],
  },
  {
    name: 'with a value that goes by the number of a group or of the top category',
    tags: [
      tagOf('2', 'a'),
      tagOf('3', 'b', { TagNO: 2, MemberTagMemo: 'x' }),
      tagOf('4', 'c', { TagNO: 1, CateUpNO: 0 }),
    ],
    groups: [{ chips: ['a', 'x'] }, { chips: ['b x'] }, { chips: ['c'] }],
  },
])('groups tags $name', ({ tags, groups }) => expect(tagGroups('1', tags)).toMatchObject(groups))
