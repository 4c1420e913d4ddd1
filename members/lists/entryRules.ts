import { isCode } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import type { ListedMember } from './listedMembers'

const NAME_LENGTH = 15

/** Cuts a long name and marks the cut. */
export function formatUserName(name: string | null | undefined) {
  const characters = [...(name ?? '')]
  return characters.slice(0, NAME_LENGTH).join('') + (characters.length > NAME_LENGTH ? '...' : '')
}

/** A row that says nothing about the right leaves the decision to the backend. */
export const maySell = ({ MemberConsume }: Pick<ListedMember, 'MemberConsume'>) => isCode(MemberConsume ?? 1, 1)

export const spentBelowAverage = (member: Pick<ListedMember, 'LastDay_Consume_Amount' | 'ATV'>) =>
  readAmount(member.LastDay_Consume_Amount).lessThan(readAmount(member.ATV))

/** The warning multiple in its shortest form, such as "1.5". Returns `undefined` unless it is a number above 0. */
export function multipleText(value: Amount) {
  const multiple = readAmount(value)
  return multiple.greaterThan(0) ? multiple.toFixed() : undefined
}
