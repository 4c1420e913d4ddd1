/*
 * Checks the follow-up rules on plain values, with no backend call: the message or fault that a
 * template yields, whether a stage is due, and the name shown for a missing follow-up. `compose`
 * lays the values of a case over `member`, so a row lists just what differs from a complete
 * member.
 */
import { expect, it } from 'vitest'
import { composeMessage, hasStageDue, nameOfMissing, type MessageValues } from './followUpRules'
import type { MissingFollowUp } from './followUps'

const member: MessageValues = {
  IsMember: 1,
  NickName: 'Ann',
  NonMemberUserName: '',
  MerchantDesc: 'Fern',
  StoreDesc: 'Old Port',
  EmployeeNickName: 'Bo',
  StoreTel: '555',
}
const walkIn = { IsMember: 0, NickName: '', NonMemberUserName: 'Cy' }

const compose = (template: string | null, values: Partial<MessageValues>) =>
  composeMessage(
    { ...member, ...values },
    { RelContentName: 'Facial', TrackTemplateContent: template, NonMemberTrackTemplateContent: 'Welcome, [客户称呼]' },
  )

// Marks are replaced one after another. A nickname of "[品牌名称]" is therefore filled by the brand
// step that follows and ends as "Fern", while a store named "[客户称呼]" keeps that text, because the
// customer step has already run.
it.each<[string, Partial<MessageValues>, string]>([
  ['[客户称呼]|[品牌名称]|[分店名称]|[员工称呼]|[分店电话]|[服务名称]', {}, 'Ann|Fern|Old Port|Bo|555|Facial'],
  ['[客户称呼], dear [客户称呼]', { IsMember: '1' }, 'Ann, dear Ann'],
  [' No [marks] here\n', {}, ' No [marks] here\n'],
  ['Call [分店电话].', { StoreTel: null }, 'Call .'],
  ['Hi [客户称呼]', { NickName: '$& $$' }, 'Hi $& $$'],
  ['[客户称呼] [分店名称]', { NickName: '[品牌名称]', StoreDesc: '[客户称呼]' }, 'Fern [客户称呼]'],
  ['For members', walkIn, 'Welcome, Cy'],
])('fills in %j with %j', (template, values, message) => expect(compose(template, values)).toEqual({ message }))

// With both nicknames empty the customer's fault wins, as it is tested first. A walk-in customer
// skips that test, so only the employee's can fail.
it.each<[string | null, Partial<MessageValues>, string]>([
  ['Hi', { NickName: '', EmployeeNickName: '' }, 'customerNicknameRequired'],
  ['Hi', { EmployeeNickName: null }, 'employeeNicknameRequired'],
  ['Hi', { ...walkIn, EmployeeNickName: '' }, 'employeeNicknameRequired'],
  [null, {}, 'copyFailed'],
  [' \n', {}, 'copyFailed'],
])('makes no message of %j with %j: %s', (template, values, fault) => {
  expect(compose(template, values)).toEqual({ fault })
})

it('counts day 0 as a stage', () => {
  expect([0, '7', '', null, undefined].map((Day) => hasStageDue({ Day }))).toEqual([true, true, false, false, false])
})

// Name and number are trimmed before they are joined, and blank parts drop out, so " " with "139"
// gives "139" without a leading hyphen.
it.each<[MissingFollowUp, string]>([
  [{ IsMember: 1, MemberUserName: 'Ann', NonMemberUserName: 'Cy' }, 'Ann'],
  [{ IsMember: '1' }, 'Unnamed'],
  [{ IsMember: 0, NonMemberUserName: ' Cy ', NonMemberMobile: '139 ' }, 'Cy-139'],
  [{ IsMember: 0, NonMemberUserName: ' ', NonMemberMobile: '139' }, '139'],
  [{ IsMember: 0, NonMemberUserName: null }, 'Walk-in'],
])('calls %j "%s"', (followUp, name) => {
  expect(nameOfMissing(followUp, { walkIn: 'Walk-in', member: 'Unnamed' })).toBe(name)
})
