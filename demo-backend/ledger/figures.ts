import { multiply, subtract, sum } from '../amounts'
import { isAll, passes } from '../filters'
import { LINE, ORDER, type Credit, type MerchantData, type Order, type OrderLine, type RefundLine } from '../model'
import { receivedOf } from './arrears'
import { nothing } from './credits'
import { total } from './draft'
import { paidOutRefunds } from './refunds'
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
  /** The time of the sale, or of the repayment. */
  CreateDate: string
  /** Received by other means than cards, and taken from card balances; tips and refunds are off. */
  CashAmount: number
  CardAmount: number
  /** The pieces that came back, and what went back for this line, the tip apart. */
  ReturnQty: number
  ReturnAmount: number
  /** Of a repayment only what the sale has left out: all else counted at the sale. Refunded tips are off. */
  credits: Array<Credit & { ReturnTipAmount?: number }>
  isRepayment: boolean
}

const NOTHING_BACK = { ReturnQty: 0, ReturnAmount: 0 }

/** Takes an amount from what each one holds: first as far as `claims` name them, the rest in proportion. */
function takeBack(amount: number, held: number[], claims: number[]) {
  const limits = held.map((part, index) => Math.max(0, Math.min(part, claims[index])))
  const claimed = spread(Math.min(amount, sum(...limits)), limits)
  const left = held.map((part, index) => subtract(part, claimed[index]))
  return spread(subtract(amount, ...claimed), left).map((part, index) => sum(part, claimed[index]))
}

/** What went back of each employee's tip. A tip for nobody in particular takes its share too. */
function tipsBack({ lines, TipAmount }: Order, amount: number, returned: RefundLine[][]) {
  const credits = lines.flatMap((line) => line.credits)
  const tips = credits.map((credit) => credit.TipAmount)
  const claims = lines.flatMap((line, index) => {
    const share = sum(...returned[index].map(({ Qty }) => Qty)) / line.Number
    return line.credits.map((credit) => multiply(credit.TipAmount, share || 0))
  })
  const back = takeBack(amount, [...tips, subtract(TipAmount, ...tips)], [...claims, 0])
  return new Map(credits.map((credit, index) => [credit, back[index]]))
}

function linesOf(data: MerchantData, order: Order): CountedLine[] {
  const { lines, ChargeDay, CreateDate } = order
  const counted = lines.map((line) => {
    const { SalePrice, CardAmount, Arrears, credits } = line
    const CashAmount = CardAmount || Arrears ? subtract(SalePrice, CardAmount, Arrears) : SalePrice
    return { order, line, ChargeDay, CreateDate, CashAmount, CardAmount, credits, ...NOTHING_BACK, isRepayment: false }
  })
  // A refund counts on the day of its order.
  const refunds = paidOutRefunds(data, order)
  if (!refunds.length) return counted

  const returned = lines.map(({ Idx }) =>
    refunds.flatMap((refund) => refund.lines).filter((part) => part.OrderIdx === Idx),
  )
  const claims = returned.map((parts) => sum(...parts.map(({ Amount }) => Amount)))
  const ofTip = sum(...refunds.map(({ TipAmount }) => TipAmount))
  const money = subtract(sum(...refunds.map(({ payments }) => total(payments))), ofTip)
  const paid = counted.map(({ CashAmount, CardAmount }) => sum(CashAmount, CardAmount))
  const back = takeBack(money, paid, claims)
  // Goods may come back for less money than they are worth.
  const named = sum(...claims.map((claim, index) => Math.min(claim, paid[index])))
  const worth = takeBack(Math.max(money, named), paid, claims)
  const card = takeBack(
    sum(...refunds.map(({ payments }) => payments.DebitCard)),
    counted.map(({ CardAmount }) => CardAmount),
    claims,
  )
  const tips = tipsBack(order, ofTip, returned)

  return counted.map((item, index) => ({
    ...item,
    // Below zero where cash went back for what a card had paid.
    CashAmount: subtract(item.CashAmount, subtract(back[index], card[index])),
    CardAmount: subtract(item.CardAmount, card[index]),
    ReturnQty: sum(...returned[index].map(({ Qty }) => Qty)),
    ReturnAmount: worth[index],
    credits: item.credits.map((credit) => ({
      ...credit,
      TipAmount: subtract(credit.TipAmount, tips.get(credit)),
      ReturnTipAmount: tips.get(credit),
    })),
  }))
}

/**
 * What the sale had left out goes to the same people as money comes in, by their shares in the sale. It is worked out from
 * all that was repaid by then, so that many small repayments earn as much as a single one.
 */
function creditsOfRepayment(
  { credits, Arrears, OwedCommission = 0 }: OrderLine,
  repaidBefore: number,
  amount: number,
): Credit[] {
  if (!OwedCommission) return []
  const shares = credits.map(({ SaleCommission }) => SaleCommission)
  const weights = sum(...shares) ? shares : credits.map(() => 1)
  const earnedWith = (repaid: number) => spread((OwedCommission * repaid) / Arrears, weights)
  const [before, after] = [earnedWith(repaidBefore), earnedWith(sum(repaidBefore, amount))]
  return credits.map(({ EmployeeID, SaleCommissionType }, index) => ({
    ...nothing,
    EmployeeID,
    SaleCommissionType,
    SaleCommission: subtract(after[index], before[index]),
  }))
}

const isWithin = (ChargeDay: string, { BegDate, EndDate }: Scope) => ChargeDay >= BegDate && ChargeDay <= EndDate

/** The money counts in the store that took it. What it earns counts where the sale was made, with the rest of its pay. */
function repaymentsOf(data: MerchantData, scope: Scope) {
  return data.repayments
    .filter((repayment) => isWithin(repayment.ChargeDay, scope) && receivedOf(repayment))
    .flatMap((repayment): CountedLine[] => {
      const { PaperNO, OrderIdx, ChargeDay, CreateDate } = repayment
      const order = data.orders.find((item) => item.PaperNO === PaperNO)
      const line = order?.lines.find(({ Idx }) => Idx === OrderIdx)
      if (!line || order?.Tag !== ORDER.paid) return []
      const received = receivedOf(repayment)
      const earlier = data.repayments
        .slice(0, data.repayments.indexOf(repayment))
        .filter((other) => other.PaperNO === PaperNO && other.OrderIdx === OrderIdx)
      const CashAmount = passes(repayment.StoreID, scope.StoreID) ? received : 0
      const isSoldHere = passes(order.StoreID, scope.StoreID)
      const credits = isSoldHere ? creditsOfRepayment(line, sum(...earlier.map(receivedOf)), received) : []
      if (!CashAmount && !credits.length) return []
      const money = { CashAmount, CardAmount: 0, ...NOTHING_BACK }
      return [{ order, line, ChargeDay, CreateDate, ...money, credits, isRepayment: true }]
    })
}

/** All that counts in a range. Reports group it as they need and sum each group with `figuresOf`. */
export function countedLines(data: MerchantData, scope: Scope): CountedLine[] {
  const { StoreID, EmployeeID } = scope
  const sold = data.orders
    .filter((order) => order.Tag === ORDER.paid && isWithin(order.ChargeDay, scope) && passes(order.StoreID, StoreID))
    .flatMap((order) => linesOf(data, order))
  const lines = [...sold, ...repaymentsOf(data, scope)]
  if (isAll(EmployeeID)) return lines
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
export function takingOf({ order, line }: CountedLine) {
  if (line.Type === LINE.topUp) return 'CashDebitCardAmount'
  if (line.Type === LINE.package || line.Type === LINE.cardPackage) return 'CashCardAmount'
  if (order.NonMember) return 'CashNonMemberTotalAmount'
  return line.CardAmount || USES_CARD.includes(line.Type) ? 'CashMemberSuppTotalAmount' : 'CashMemberTotalAmount'
}

export const isCash = (type: number) => type === 1 || type === 2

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

/** The pieces of a line that the customer kept, and what they cost him, paid or still owed. */
export const netQtyOf = ({ line, ReturnQty }: CountedLine) =>
  ReturnQty ? subtract(line.Number, ReturnQty) : line.Number
export const netPriceOf = ({ line, ReturnAmount }: CountedLine) => subtract(line.SalePrice, ReturnAmount)

/** The figures of all reports and home pages, under the names that these share. */
export function figuresOf(lines: CountedLine[]) {
  const cash = (taking?: ReturnType<typeof takingOf>) =>
    sum(...lines.filter((item) => !taking || takingOf(item) === taking).map(({ CashAmount }) => CashAmount))
  const sales = lines.filter(({ isRepayment }) => !isRepayment)
  const pieces = (...types: number[]) => sum(...sales.filter(({ line }) => types.includes(line.Type)).map(netQtyOf))

  const credits = lines.flatMap((item) => item.credits)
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
