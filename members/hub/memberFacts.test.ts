// @vitest-environment happy-dom
import { beforeAll, expect, it } from 'vitest'
import { initLocale, textsLoaded } from '@/core/language/language'
import { dayjs } from '@/core/values/dates'
import type { MemberDetail } from './memberDetail'
import { businessFacts, insightFacts, memberBody, personalFacts, type Entry, type Fact } from './memberFacts'

// The expectations are worded texts, so the texts must have loaded before the first case runs.
beforeAll(async () => {
  initLocale()
  await textsLoaded()
})

/**
 * A fixed moment keeps results such as "3 days ago" independent of the day on which the tests run.
 */
const now = dayjs('2025-05-10 12:00')

/**
 * Flattens an entry to plain text. The accent comes before the digits, so "0" and "/12" read as
 * "0/12", and a missing amount reads as 0.
 */
function read(entry: Entry) {
  if (typeof entry === 'string') return entry
  return 'digits' in entry ? `${entry.accent ?? ''}${entry.digits}` : `${entry.label ?? ''}${entry.amount ?? 0}`
}
/**
 * Entries are joined by " | " and lines by a line break. A fact that was left out has no key, so
 * looking it up gives undefined, while a fact without lines gives an empty text.
 */
const byLabel = (facts: Fact[]) =>
  Object.fromEntries(
    facts.map(({ label, lines }) => [label, lines.map((line) => line.map(read).join(' | ')).join('\n')]),
  )

/** Three packages: only the first has anything left. */
const held = {
  CardsUsableTotal: 5,
  $2: ['A', 'B', 'C'].map((PaperNO) => ({ PaperNO })),
  $3: [{ CardPaperNO: 'B', Tag: 2, Number: 9, ConsumeNumber: 0 }],
  $4: [
    { CardPaperNO: 'A', Number: 2, ConsumeNumber: 1 },
    { CardPaperNO: 'C', Number: 2, ConsumeNumber: 2 },
  ],
} as MemberDetail

const mobile = { Mobile: '13800001234', Mobile2: '138****1234' }

// In `held`, A has 1 of 2 goods left, B's only service has Tag 2, and C's goods are used up. That
// makes 1 package, whatever CardsUsableTotal says.
it.each<[Partial<MemberDetail>, string, string | undefined]>([
  [{ ...mobile, ViewMobile: '2' }, 'Mobile number', '13800001234'],
  [{ ...mobile, ViewMobile: 0 }, 'Mobile number', '138****1234'],
  [{ ...mobile, ViewMobile: 1 }, 'Mobile number', ''],
  [{ SysVersion: 'qmei', PlateNum: 'AB123' }, 'License plate', 'AB123'],
  [{ SysVersion: 'pet', PlateNum: 'AB123' }, 'License plate', undefined],
  [{ SysVersion: 'pet', Pets: 'Rex' }, 'Pet information', 'Rex'],
  [{ $9: [{ TagDesc: 'Dry' }, { TagDesc: 'Quiet' }], TagDesc: 'Old' }, 'Customer profile', 'Dry | Quiet'],
  [{ $9: [], MemberTagCount: 0, AllTagCount: 12 }, 'Customer profile', '0/12'],
  [{ BirthDay: '1990-05-10', NextBirthDay: 0 }, 'Birthday', '1990-05-10 | Today'],
  [{ BirthDay: '1990-05-13', NextBirthDay: 3 }, 'Birthday', '1990-05-13 | 3 days from now'],
  [{ BirthDay: '1990-05-13' }, 'Birthday', '1990-05-13'],
  [
    { GradeDesc: 'Gold', GradeBegDate: '2025-05-01', GradeEndDate: '' },
    'Member benefits',
    'Gold\nValid from 2025-\u206005-\u206001',
  ],
  [held, 'Remaining sessions', '1 packages'],
  [{ CardsUsableTotal: 1 }, 'Remaining sessions', '0 packages'],
  [{ $5: [] }, 'Customer follow-up', undefined],
  [{ LastDay_Card_Amount: '0.00', LastDay_Consume_Amount: 0 }, 'Last visit', undefined],
  [{ LastDay_Card_Amount: 20, LastDay_Consume_Text: 'Cut' }, 'Last visit', 'Spent: 20'],
  [{ my_last_Consume_Number: 2, my_last_CreateDay: '2025-05-07 12:00' }, 'My last service', '2 items\n3 days ago'],
  [{ my_last_Consume_Number: '0.00' }, 'My last service', undefined],
  [{ my_all_Consume_Number: '0' }, 'My redemptions', undefined],
  [{ my_all_Card_Number: '2.00' }, 'Packages I opened', '2 items'],
])('the profile of %j has "%s" as %j', (fields, label, text) => {
  // Each case sets just the fields it needs, so the functions also have to cope with all the
  // others being undefined.
  const member = fields as MemberDetail
  expect(byLabel([...personalFacts(member), ...businessFacts(member, now)])[label]).toBe(text)
})

// Actions come in the order of the facts. With the right to edit, "profile" appears twice, for the
// memo and the owner; the card and mobile numbers would add it again, but these members have
// neither.
it.each([
  { ModifyMemberInfo: 0, ModifyMemberGrade: 0, actions: ['tags', 'points'] },
  { ModifyMemberInfo: 0, ModifyMemberGrade: '1', actions: ['tags', 'points', 'grade'] },
  { ModifyMemberInfo: 1, ModifyMemberGrade: 0, actions: ['profile', 'tags', 'points', 'profile', 'birthday'] },
])('offers $actions', ({ actions, ...rights }) => {
  expect(personalFacts(rights as MemberDetail).flatMap(({ action }) => action ?? [])).toEqual(actions)
})

/**
 * Field 5 stands before field 2 to show that the result follows the numbers, not the order of the
 * keys. Field 3 has a value but an empty name, so it is left out.
 */
const body = { _BodyDesc5: 'Hips', BodyDesc5: 90, _BodyDesc2: 'Weight', _BodyDesc3: '', BodyDesc3: 1 }

it.each([
  { BodyDescEnabled: 1, $8: [body], names: ['Weight', 'Hips'] },
  { BodyDescEnabled: 1, $8: [body, body], names: [] },
  { BodyDescEnabled: 0, $8: [body], names: [] },
])('lists the measurements $names', ({ names, ...member }) => {
  expect(memberBody(member).map(({ desc }) => desc)).toEqual(names)
})

it('shows a largest package by its time, but a largest visit by its amount', () => {
  const at = '2025-02-10 12:00'
  // The package costs 0 but has a time, so it is listed. The visit has a time but no amount, so it
  // isn't.
  const member = { Card_Max_Amount: 0, Card_Max_CardDesc: 'Trial', Card_Max_CreateDate: at, Day_Max_CreateDate: at }
  expect(byLabel(insightFacts(member, now))).toEqual({
    'Spend in the past year': '0',
    'Redemptions in the past year': '0',
    'Largest session package': '0 | Trial\n3 months ago',
  })
})
