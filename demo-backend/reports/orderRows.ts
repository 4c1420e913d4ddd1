// What the lists behind the reports say about an order.

import { groupsOf } from '@/core/values/records'
import { mobileFor } from '../access'
import { netPriceOf, netQtyOf, type CountedLine } from '../ledger/figures'
import type { MerchantData } from '../model'
import type { Caller } from '../server'
import { employeeName } from '../staff/names'
import { wordsOf } from '../words'
import { totalOf } from './grouping'

export const cashOf = (lines: CountedLine[]) => totalOf(lines, ({ CashAmount }) => CashAmount)

/** A repayment of arrears brings money, but sells nothing again. */
export const salesOf = (lines: CountedLine[]) => lines.filter(({ isRepayment }) => !isRepayment)

export const piecesOf = (lines: CountedLine[]) => totalOf(salesOf(lines), netQtyOf)

export const latestFirst = (lines: CountedLine[]) => lines.toSorted((a, b) => b.CreateDate.localeCompare(a.CreateDate))

/** The lines of each order, the latest first. A repayment stands by itself. */
export const ordersOf = (lines: CountedLine[]) =>
  groupsOf(latestFirst(lines), ({ order, isRepayment, CreateDate }) => [order.PaperNO, isRepayment, CreateDate].join())

/** `ChargeDay` is the day of the order even for a repayment, since the order's details are found by it. */
export function orderHead(data: MerchantData, { order, CreateDate }: CountedLine, { employee }: Caller) {
  const { PaperNO, ChargeDay, MemberID, NonMember } = order
  const member = NonMember ? undefined : data.members.find((item) => item.MemberID === MemberID)
  const Mobile = mobileFor(employee, member?.Mobile ?? order.NonMemberMobile)
  const UserName = member?.UserName ?? order.NonMemberUserName
  return { PaperNO, ChargeDay, CreateDate, MemberID, UserName, Mobile, Mobile2: Mobile }
}

/** Numbers the rows over the whole range. The oldest has 1, so a sale between two pages changes no row's id. */
export const numbered = <Row>(rows: Row[]) => rows.map((row, index) => ({ RowID: rows.length - index, ...row }))

export function staffOf(data: MerchantData, lines: CountedLine[]) {
  const ids = new Set(lines.flatMap(({ credits }) => credits.map(({ EmployeeID }) => EmployeeID)))
  return Array.from(ids, (id) => employeeName(data, id)).join(wordsOf(data)('、', ', '))
}

/** A line's name in a list. A repayment, or a line that came back whole, says so, or it would read like a sale. */
export function itemName(data: MerchantData, item: CountedLine) {
  const text = wordsOf(data)
  const name = item.line.RelContentName
  if (item.isRepayment) return text('还款：', 'Repayment: ') + name
  return item.ReturnQty && !netQtyOf(item) ? text('已退：', 'Returned: ') + name : name
}

export const itemSummary = (data: MerchantData, lines: CountedLine[]) =>
  lines
    .map((item) => {
      const figures = item.isRepayment ? [1, item.CashAmount] : [netQtyOf(item), netPriceOf(item)]
      return [itemName(data, item).replace(/[|^]/g, ' '), ...figures].join('^')
    })
    .join('|')
