/*
 * Checks how service lines are grouped into visits and how a visit without a log is named. The
 * cases mix numbers and texts as ids, because the keys are built as strings and both forms must
 * meet.
 */
import { expect, it } from 'vitest'
import type { MissingLine } from './serviceLogs'
import { groupVisits, linesByVisit, nameOfMissingVisit } from './visits'

const ChargeDay = '2025-05-01'

// Each case gives the lines and the expected groups as line indexes. Groups stand in the order of
// their first line: keys 9, 2, '9' give [[0, 2], [1]].
it.each<[string, Partial<MissingLine>[], number[][]]>([
  ['a key that comes again later', [{ GroupRowID: 9 }, { GroupRowID: 2 }, { GroupRowID: '9' }], [[0, 2], [1]]],
  [
    'one member in two groups',
    [
      { GroupRowID: 'a', MemberID: 1 },
      { GroupRowID: 'b', MemberID: 1 },
    ],
    [[0], [1]],
  ],
  ['either id of a member', [{ MemberID: 7 }, { MemberID: '', nMemberID: '7' }, { MemberID: 8 }], [[0, 1], [2]]],
  ['one member on two days', [{ MemberID: 7 }, { MemberID: 7, ChargeDay: '2025-05-02' }], [[0], [1]]],
  ['names without ids', [{ MemberUserName: 'An' }, { MemberUserName: 'Bo' }, { MemberUserName: 'An' }], [[0, 2], [1]]],
  ['walk-ins without any key', [{ NonMemberUserName: 'An' }, { NonMemberUserName: 'Bo' }], [[0, 1]]],
])('groups %s', (_case, lines, groups) => {
  // The index becomes `RowID` and `PaperNO`, and `line` is spread last so that a case can replace
  // `ChargeDay`. `groupVisits` overwrites a visit's `RowID` with the group key, so the checks read
  // `RowID` from `Details` and use `PaperNO` to prove that the first line's fields were taken.
  const visits = groupVisits(lines.map((line, RowID) => ({ RowID, ChargeDay, PaperNO: `P${RowID}`, ...line })))
  expect(visits.map(({ Details }) => Details.map(({ RowID }) => RowID))).toEqual(groups)
  expect(visits.map(({ PaperNO }) => PaperNO)).toEqual(groups.map(([first]) => `P${first}`))
})

it('matches lines by member and day, and keeps a repeated line once', () => {
  const line = (RowID: number, MemberID: string | number, day = ChargeDay) => ({
    RowID,
    MemberID,
    ChargeDay: day,
    RelContentName: '',
    SalePrice: 0,
    Employees: '',
  })
  // The second `line(1, 7)` has the same key, `7_2025-05-01_1`, and collapses into the first.
  // Member '7' joins member 7.
  const lines = linesByVisit([line(1, 7), line(2, 7, '2025-05-02'), line(3, 8), line(1, 7), line(4, '7')])
  expect(lines.get('7_2025-05-01')?.map(({ RowID }) => RowID)).toEqual([1, 4])
})

it.each<[Partial<MissingLine>, string]>([
  [{ NonMember: '1', UserName: 'x', NonMemberUserName: 'An', NonMemberMobile: '139' }, 'An-139'],
  [{ NonMember: 1, NonMemberMobile: '139' }, 'Guest-139'],
  [{ NonMember: 1 }, 'Guest'],
  [{ UserName: 'An', MemberUserName: 'Bo' }, 'An'],
  [{ UserName: '', MemberUserName: 'Bo' }, 'Bo'],
  [{ NonMember: 0, NonMemberUserName: 'An' }, 'Unnamed'],
])('calls %j "%s"', (visit, name) => {
  expect(nameOfMissingVisit({ RowID: 1, ChargeDay, ...visit }, { walkIn: 'Guest', member: 'Unnamed' })).toBe(name)
})
