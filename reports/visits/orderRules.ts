import { dayjs } from '@/core/values/dates'
import type { MemberVisit, VisitOrder } from './visits'

export const itemsOf = ({ ItemSummary }: VisitOrder) =>
  (ItemSummary ?? '')
    .split('|')
    .filter(Boolean)
    .map((item) => {
      const [name = '', quantity, amount] = item.split('^')
      return { name, quantity: quantity || '0', amount: amount || '0' }
    })

export const timeOf = ({ CreateDate, ChargeDay }: VisitOrder) =>
  CreateDate ? dayjs(CreateDate).format('YYYY-MM-DD HH:mm') : ChargeDay

/** The text in a member's badge: an initial, else the end of the phone number. */
export const badgeOf = ({ UserName, Mobile2 }: Pick<MemberVisit, 'UserName' | 'Mobile2'>, fallback: string) =>
  [...(UserName ?? '')][0] || Mobile2?.slice(-2) || [...fallback][0]
