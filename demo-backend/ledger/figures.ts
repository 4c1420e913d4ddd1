import { subtract, sum } from '../amounts'
import { isAll, passes } from '../filters'
import { LINE, ORDER, REFUND, type Credit, type MerchantData, type Order, type OrderLine } from '../model'
import { total } from './draft'
import { SERVICE_LINES } from './sales'
import { spread } from './shares'

/** What is counted: days are inclusive; a store or employee that is missing, empty or "-1" stands for all. */
export interface Scope {
  BegDate: string
  EndDate: string
  StoreID?: string
  EmployeeID?: string
}

/** A line of a paid order, or money that came in later for its arrears, on the day on which it counts. */
export interface CountedLine {
  order: Order
  line: OrderLine
  ChargeDay: string
  /** Received by other means than cards, and taken from card balances; tips and refunds are off. */
  CashAmount: number
  CardAmount: number
  /** 0 for a repayment: the goods, credits and visits counted at the sale. */
  credits: Credit[]
  isRepayment: boolean
}

/** Money that went back for an order, without the tip: to cards, and by other means. */
function refundsOf({ refunds }: MerchantData, { PaperNO }: Order) {
  const approved = refunds.filter((refund) => refund.PaperNO === PaperNO && refund.Tag === REFUND.approved)
  if (!approved.length) return undefined
  const card = sum(...approved.map(({ payments }) => payments.DebitCard))
  const all = approved.map(({ payments, TipAmount }) => subtract(total(payments), TipAmount))
  return { card, cash: subtract(sum(...all), card) }
}

function linesOf(data: MerchantData, order: Order): CountedLine[] {
  const { lines, ChargeDay } = order
  const counted = lines.map((line) => {
    const { SalePrice, CardAmount, Arrears, credits } = line
    const CashAmount = CardAmount || Arrears ? subtract(SalePrice, CardAmount, Arrears) : SalePrice
    return { order, line, ChargeDay, CashAmount, CardAmount, credits, isRepayment: false }
  })
  const back = refundsOf(data, order)
  if (!back) return counted
  const cash = spread(
    back.cash,
    counted.map(({ CashAmount }) => CashAmount),
  )
  const card = spread(
    back.card,
    counted.map(({ CardAmount }) => CardAmount),
  )
  return counted.map((item, index) => ({
    ...item,
    CashAmount: subtract(item.CashAmount, cash[index]),
    CardAmount: subtract(item.CardAmount, card[index]),
  }))
}

function repaymentsOf(data: MerchantData, counts: (item: { ChargeDay: string; StoreID: string }) => boolean) {
  return data.repayments
    .filter((repayment) => repayment.Tag === ORDER.paid && counts(repayment))
    .flatMap(({ PaperNO, OrderIdx, ChargeDay, payments }): CountedLine[] => {
      const order = data.orders.find((item) => item.PaperNO === PaperNO)
      const line = order?.lines.find(({ Idx }) => Idx === OrderIdx)
      if (!order || !line) return []
      return [{ order, line, ChargeDay, CashAmount: total(payments), CardAmount: 0, credits: [], isRepayment: true }]
    })
}

/** All that counts in a range. Reports group it as they need and sum each group with `figuresOf`. */
export function countedLines(data: MerchantData, { BegDate, EndDate, StoreID, EmployeeID }: Scope): CountedLine[] {
  const counts = (item: { ChargeDay: string; StoreID: string }) =>
    item.ChargeDay >= BegDate && item.ChargeDay <= EndDate && passes(item.StoreID, StoreID)
  const lines = data.orders
    .filter((order) => order.Tag === ORDER.paid && counts(order))
    .flatMap((order) => linesOf(data, order))
  if (isAll(EmployeeID)) return [...lines, ...repaymentsOf(data, counts)]
  return lines
    .map((item) => ({ ...item, credits: item.credits.filter((credit) => credit.EmployeeID === EmployeeID) }))
    .filter(({ credits }) => credits.length)
}

const USES_CARD: number[] = [
  LINE.giftService,
  LINE.giftGoods,
  LINE.cardService,
  LINE.cardGoods,
  LINE.cardPackage,
  LINE.packageService,
  LINE.packageGoods,
]

/** Each taking belongs to one of these, so they add up to all takings. */
function takingOf({ order, line }: CountedLine) {
  if (line.Type === LINE.topUp) return 'CashDebitCardAmount'
  if (line.Type === LINE.package) return 'CashCardAmount'
  if (order.NonMember) return 'CashNonMemberTotalAmount'
  return line.CardAmount || USES_CARD.includes(line.Type) ? 'CashMemberSuppTotalAmount' : 'CashMemberTotalAmount'
}

const isCash = (type: number) => type === 1 || type === 2

/** What a credit is worth: cash commission is money, performance is turnover credited. */
export function worthOf(credit: Credit) {
  const { IsAssign, WorkCommission, WorkCommissionType, GEWorkCommission, GEWorkCommissionType } = credit
  const work = IsAssign ? credit.AssignWorkCommission : WorkCommission
  const workType = IsAssign ? credit.AssignWorkCommissionType : WorkCommissionType
  const pick = (cash: boolean) => [
    isCash(workType) === cash ? work : 0,
    isCash(GEWorkCommissionType) === cash ? GEWorkCommission : 0,
  ]
  const saleIsCash = isCash(credit.SaleCommissionType)
  return {
    workCash: sum(...pick(true)),
    workPerformance: sum(...pick(false), credit.ExtWorkCommission),
    saleCash: saleIsCash ? credit.SaleCommission : 0,
    salePerformance: saleIsCash ? 0 : credit.SaleCommission,
  }
}

/** The figures of all reports and home pages, under the names that these share. */
export function figuresOf(lines: CountedLine[]) {
  const cash = (taking?: ReturnType<typeof takingOf>) =>
    sum(...lines.filter((item) => !taking || takingOf(item) === taking).map(({ CashAmount }) => CashAmount))
  const sales = lines.filter(({ isRepayment }) => !isRepayment)
  const pieces = (...types: number[]) =>
    sum(...sales.filter(({ line }) => types.includes(line.Type)).map(({ line }) => line.Number))

  const credits = sales.flatMap((item) => item.credits)
  const worth = credits.map(worthOf)
  const workCash = sum(...worth.map((credit) => credit.workCash))
  const saleCash = sum(...worth.map((credit) => credit.saleCash))

  const visits = new Map<string, Set<string>>()
  const walkIns = new Set<string>()
  for (const { order, ChargeDay } of sales) {
    if (order.NonMember) walkIns.add(order.MemberID)
    else visits.set(order.MemberID, (visits.get(order.MemberID) ?? new Set()).add(ChargeDay))
  }
  const visitCounts = Array.from(visits.values(), (days) => days.size)
  const CashTotalAmount = cash()
  const CashDebitCardAmount = cash('CashDebitCardAmount')
  const CashCardAmount = cash('CashCardAmount')

  return {
    CashTotalAmount,
    CashDebitCardAmount,
    CashCardAmount,
    OtherCash: subtract(CashTotalAmount, CashDebitCardAmount, CashCardAmount),
    CashNonMemberTotalAmount: cash('CashNonMemberTotalAmount'),
    CashMemberTotalAmount: cash('CashMemberTotalAmount'),
    CashMemberSuppTotalAmount: cash('CashMemberSuppTotalAmount'),
    Total_MemberPay: subtract(CashTotalAmount, cash('CashNonMemberTotalAmount')),
    ConsumeTotalAmount: sum(...lines.map(({ CardAmount }) => CardAmount)),

    WorkCommissionTotalAmount1_2: workCash,
    WorkCommissionTotalAmount3_4: sum(...worth.map((credit) => credit.workPerformance)),
    SaleCommissionTotalAmount1_2: saleCash,
    SaleCommissionTotalAmount3_4: sum(...worth.map((credit) => credit.salePerformance)),
    WorkCashTotalAmount: sum(workCash, saleCash),
    WorkCommissionItem: sum(...credits.map((credit) => credit.WorkCommissionItem)),
    TipAmount: sum(...credits.map((credit) => credit.TipAmount)),

    MemberCount: sum(...visitCounts),
    MemberDistinctCount: visitCounts.length,
    MemberMultiToStore: visitCounts.filter((count) => count > 1).length,
    NonMemberCount: walkIns.size,

    /** Services done; uses of packages and of gifts; cards topped up and packages sold. */
    Items: pieces(...SERVICE_LINES),
    TimesConsume: pieces(LINE.packageService, LINE.packageGoods),
    ConsumeDebitCardGiftQty: pieces(LINE.giftService, LINE.giftGoods),
    DebitCount: pieces(LINE.topUp),
    TimesCount: pieces(LINE.package, LINE.cardPackage),
  }
}

export const figures = (data: MerchantData, scope: Scope) => figuresOf(countedLines(data, scope))

/** Members who joined in the range. */
export const newMembers = ({ members }: MerchantData, { BegDate, EndDate, StoreID }: Scope) =>
  members.filter(
    ({ ChargeDay, ...member }) => ChargeDay >= BegDate && ChargeDay <= EndDate && passes(member.StoreID, StoreID),
  )

/** The orders in which members topped up a card for the first time. */
export function firstTopUps(data: MerchantData, scope: Scope) {
  const first = new Map<string, string>()
  for (const { Tag, MemberID, PaperNO, lines } of data.orders) {
    if (Tag === ORDER.paid && !first.has(MemberID) && lines.some(({ Type }) => Type === LINE.topUp)) {
      first.set(MemberID, PaperNO)
    }
  }
  return countedLines(data, scope).filter(
    ({ order, line, isRepayment }) =>
      !isRepayment && line.Type === LINE.topUp && first.get(order.MemberID) === order.PaperNO,
  )
}
