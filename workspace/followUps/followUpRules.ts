import { isCode, type Code } from '@/core/values/codes'
import type { Unnamed } from '../logs/customerNames'
import type { DueFollowUp, FollowUpDetail, FollowUpLine, MissingFollowUp } from './followUps'

type Customer = Pick<DueFollowUp, 'UserName' | 'NonMemberUserName' | 'NonMemberMobile'>

export type MessageValues = Pick<
  FollowUpDetail,
  'IsMember' | 'NickName' | 'NonMemberUserName' | 'MerchantDesc' | 'StoreDesc' | 'EmployeeNickName' | 'StoreTel'
>
export type MessageLine = Pick<
  FollowUpLine,
  'RelContentName' | 'TrackTemplateContent' | 'NonMemberTrackTemplateContent'
>

type Message = { message: string } | { fault: 'customerNicknameRequired' | 'employeeNicknameRequired' | 'copyFailed' }

export const isMember = ({ IsMember }: { IsMember: Code }) => isCode(IsMember, 1)

/** Day 0, the day of the sale, is a stage too. */
export const hasStageDue = ({ Day }: Pick<FollowUpLine, 'Day'>) => !isCode(Day ?? '', '')

/** The customer's name in a window's title. */
export const shortNameOf = ({ UserName, NonMemberUserName }: Customer) => NonMemberUserName || UserName

/** The customer's name on a card. A walk-in customer's includes the mobile number. */
export const fullNameOf = ({ UserName, NonMemberUserName, NonMemberMobile }: Customer) =>
  NonMemberUserName ? [NonMemberUserName, NonMemberMobile].filter(Boolean).join(' - ') : UserName

export function nameOfMissing(followUp: MissingFollowUp, unnamed: Unnamed) {
  if (isMember(followUp)) return followUp.MemberUserName || unnamed.member
  const parts = [followUp.NonMemberUserName, followUp.NonMemberMobile].map((part) => String(part ?? '').trim())
  return parts.filter(Boolean).join('-') || unnamed.walkIn
}

/** Fills in the line's template for this customer. If that isn't possible, returns the reason. */
export function composeMessage(values: MessageValues, line: MessageLine): Message {
  const toMember = isMember(values)
  if (toMember && !values.NickName) return { fault: 'customerNicknameRequired' }
  if (!values.EmployeeNickName) return { fault: 'employeeNicknameRequired' }

  // Merchants write these placeholders into their templates, whatever their language.
  const placeholders = [
    ['[客户称呼]', toMember ? values.NickName : values.NonMemberUserName],
    ['[品牌名称]', values.MerchantDesc],
    ['[分店名称]', values.StoreDesc],
    ['[员工称呼]', values.EmployeeNickName],
    ['[分店电话]', values.StoreTel],
    ['[服务名称]', line.RelContentName],
  ] as const
  const template = (toMember ? line.TrackTemplateContent : line.NonMemberTrackTemplateContent) ?? ''
  // With a text instead of a function, `replaceAll` would interpret "$&" in a name.
  const message = placeholders.reduce((text, [mark, value]) => text.replaceAll(mark, () => value ?? ''), template)
  return message.trim() ? { message } : { fault: 'copyFailed' }
}
