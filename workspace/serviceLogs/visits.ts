import { isWalkIn } from '@/controls/logs/visitors'
import { groupsByKey } from '@/core/values/records'
import type { Unnamed } from '../logs/customerNames'
import type { MissingLine, ServiceLine, VisitKey } from './serviceLogs'

/** A visit without a log. It has the fields of its first line. */
export type MissingVisit = MissingLine & { Details: MissingLine[] }

export const visitKeyOf = ({ MemberID, ChargeDay }: VisitKey) => `${MemberID}_${ChargeDay}`

/** Returns the lines by `visitKeyOf`. A line that came with several pages counts once. */
export const linesByVisit = (lines: ServiceLine[]) =>
  groupsByKey([...new Map(lines.map((line) => [`${visitKeyOf(line)}_${line.RowID}`, line])).values()], visitKeyOf)

export const memberIdOf = (line: MissingLine) => line.MemberID || line.nMemberID || ''

const groupKeyOf = (line: MissingLine) =>
  String(line.GroupRowID || `${memberIdOf(line) || line.MemberUserName || ''}_${line.ChargeDay}`)

export const groupVisits = (lines: MissingLine[]): MissingVisit[] =>
  Array.from(groupsByKey(lines, groupKeyOf), ([RowID, Details]) => ({ ...Details[0], RowID, Details }))

export const nameOfMissingVisit = (visit: MissingLine, unnamed: Unnamed) =>
  isWalkIn(visit)
    ? [visit.NonMemberUserName || unnamed.walkIn, visit.NonMemberMobile].filter(Boolean).join('-')
    : visit.UserName || visit.MemberUserName || unnamed.member
