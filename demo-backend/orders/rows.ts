// How orders go out. Several lists show them in shapes of their own, but every shape is made of these parts.

import { isManager, maskNumber, mobileFor, requireStore, rightsOf } from '../access'
import { subtract, sum } from '../amounts'
import { arrearsOf } from '../ledger/arrears'
import { priceOf, total } from '../ledger/draft'
import { isCash } from '../ledger/figures'
import { paidOutRefunds, paymentsLeft, refunded } from '../ledger/refunds'
import {
  LINE,
  ORDER,
  PAY_CODES,
  REFUND,
  type ComboPart,
  type Employee,
  type LineType,
  type MerchantData,
  type Order,
  type OrderLine,
  type PayCode,
  type PayDesc,
  type Payments,
} from '../model'
import { Refusal, type Caller } from '../server'
import { wordsOf } from '../words'

/** Who may not see all orders sees those that he took or earns on. */
export const maySee = (employee: Employee, { EmployeeID, lines }: Order) =>
  rightsOf(employee).IsViewAllOrder === 1 ||
  EmployeeID === employee.EmployeeID ||
  lines.some(({ credits }) => credits.some((credit) => credit.EmployeeID === employee.EmployeeID))

export function requireSeen(caller: Caller, order: Order) {
  requireStore(caller, order)
  if (!maySee(caller.employee, order)) throw new Refusal('You may not see this order.')
}

/** What a way of payment is called. */
export function payName(data: MerchantData, code: PayCode) {
  const text = wordsOf(data)
  const fixed: Partial<Record<PayCode, string>> = {
    XianJin: text('现金', 'Cash'),
    DebitCard: text('储值卡', 'Prepaid card'),
    QRCode: text('扫码支付', 'QR payment'),
  }
  return fixed[code] ?? data.payDesc[code.replace('Pay', 'PayDesc') as PayDesc]
}

export const payMethodsOf = (data: MerchantData, payments: Payments[]) =>
  PAY_CODES.map((PayCode) => ({
    PayCode,
    PayDesc: payName(data, PayCode),
    Amount: sum(...payments.map((paid) => paid[PayCode])),
  })).filter(({ Amount }) => Amount)

/** The acquirer's notice of a payment by phone, as it is kept with the order. */
export const paySuccessOf = ({ Wallet }: Order) =>
  Wallet && {
    code: 'BBS00000',
    resp_data: { account_type: Wallet, order_trade_info_list: [{ trade_status: 'S', pay_mode: Wallet }] },
  }

/** An order's money, less what went back. While a share waits for the phone, the others are received, and no tip yet. */
export function amountsOf(data: MerchantData, order: Order) {
  const isUnpaid = order.Tag === ORDER.unpaid
  const payments = paymentsLeft(data, order)
  const TipAmount = subtract(order.TipAmount, ...paidOutRefunds(data, order).map((refund) => refund.TipAmount))
  const CardAmount = payments.DebitCard ?? 0
  return {
    SalePrice: priceOf(order),
    CardAmount,
    CashAmount: Math.max(0, subtract(total(payments), CardAmount, isUnpaid ? 0 : TipAmount)),
    TipAmount,
    QRCodePayAmount: (isUnpaid ? order.payments : payments).QRCode ?? 0,
  }
}

export function typeName(data: MerchantData, type: LineType) {
  const text = wordsOf(data)
  const names: Record<LineType, string> = {
    [LINE.dish]: text('菜品', 'Dish'),
    [LINE.goods]: text('商品', 'Product'),
    [LINE.service]: text('服务', 'Service'),
    [LINE.giftService]: text('赠送服务', 'Gift service'),
    [LINE.giftGoods]: text('赠送商品', 'Gift product'),
    [LINE.cardService]: text('储值卡消费服务', 'Service by card'),
    [LINE.cardGoods]: text('储值卡消费商品', 'Product by card'),
    [LINE.topUp]: text('储值卡充值', 'Card top-up'),
    [LINE.cardPackage]: text('储值卡购买次卡', 'Package by card'),
    [LINE.packageService]: text('次卡服务', 'Package service'),
    [LINE.package]: text('次卡开卡', 'Package sale'),
    [LINE.packageGoods]: text('次卡商品', 'Package product'),
  }
  return names[type]
}

/** The card or package that a line concerns; for the others, what kind of sale it was. */
const cardName = (data: MerchantData, { CardID, Type }: OrderLine) =>
  [...data.cardProducts, ...data.packageProducts].find((card) => CardID && card.CardID === CardID)?.CardDesc ??
  typeName(data, Type)

export const PLATFORMS = { 1: '抖音', 2: '美团' }

/** The platform voucher that paid for a line. */
function voucherOf({ vouchers }: MerchantData, { DMCode }: OrderLine) {
  const voucher = DMCode ? vouchers.find(({ Code }) => Code === DMCode) : undefined
  return { DM_TypeDesc: voucher ? PLATFORMS[voucher.Type] : '', DM_Title: voucher?.Title ?? '' }
}

export const creditRows = (data: MerchantData, { PaperNO }: Order, { Idx, credits }: OrderLine) =>
  credits.map((credit, index) => {
    const employee = data.employees.find(({ EmployeeID }) => EmployeeID === credit.EmployeeID)
    const UserName = employee?.UserName ?? ''
    return {
      ...credit,
      EmployeeRowID: [PaperNO, Idx, index + 1].join('-'),
      PaperNO,
      OrderIdx: Idx,
      Idx: index + 1,
      UserName,
      EmployeeName: UserName,
    }
  })

const COMMISSIONS = ['WorkCommission', 'AssignWorkCommission', 'GEWorkCommission', 'SaleCommission'] as const

/** As in the ranking, only managers see what others earn in money. Their performance is open to all. */
export const creditsFor = (employee: Employee, credits: ReturnType<typeof creditRows>) =>
  credits.map((credit) => {
    if (isManager(employee) || credit.EmployeeID === employee.EmployeeID) return credit
    const inMoney = COMMISSIONS.filter((commission) => isCash(credit[`${commission}Type`]))
    const hidden = Object.fromEntries(inMoney.map((commission) => [commission, 0]))
    return { ...credit, ...hidden, WorkCommissionItem: 0, TipAmount: 0 }
  })

export function lineRow(data: MerchantData, order: Order, line: OrderLine) {
  const { credits: _, combo: __, contents: ___, ...fields } = line
  return {
    ...fields,
    RowID: `${order.PaperNO}-${line.Idx}`,
    PaperID: `${order.PaperNO}-${line.Idx}`,
    PaperNO: order.PaperNO,
    MemberID: order.MemberID,
    ChargeDay: order.ChargeDay,
    Tag: order.Tag,
    CardDesc: cardName(data, line),
    SurplusArrears: arrearsOf(data, order, line).left,
    ...voucherOf(data, line),
  }
}

/** The parts of a combo. Table and order pages know their fields by different names. */
export const comboRows = (parts: ComboPart[] = [], isChosen: boolean) =>
  parts
    .filter(({ GroupDesc }) => !!GroupDesc === isChosen)
    .map((part) => ({
      ...part,
      groupDesc: part.GroupDesc,
      goodsDesc: part.RelContentDesc,
      qty: part.Number,
      totalAmount: part.SalePrice,
      text: part.SKU,
    }))

/** Who the customer is. The number is masked unless `reader` may see it. */
export function customerOf(data: MerchantData, order: Order, reader?: Employee) {
  const { MemberID, NonMember, NonMemberUserName, NonMemberMobile } = order
  const member = NonMember ? undefined : data.members.find((item) => item.MemberID === MemberID)
  const UserName = member?.UserName ?? ''
  return {
    MemberID,
    NonMember,
    IsNonMember: NonMember,
    NonMemberUserName,
    NonMemberMobile: reader ? mobileFor(reader, NonMemberMobile) : maskNumber(NonMemberMobile),
    UserName,
    MemberUserName: UserName,
    NickName: member?.NickName ?? '',
    MemberNO: member?.MemberNO ?? '',
  }
}

/** Whether the customer is new on that day, and when he was here before. */
export function historyOf({ orders }: MerchantData, { MemberID, NonMember, ChargeDay }: Order) {
  if (NonMember) return { IsNewMember: 0, PrevChargeDay: '' }
  const before = orders.findLast(
    (order) => order.MemberID === MemberID && order.ChargeDay < ChargeDay && order.Tag === ORDER.paid,
  )
  return { IsNewMember: before ? 0 : 1, PrevChargeDay: before?.ChargeDay ?? '' }
}

/** What went back. Goods count as returned once that is approved. */
export function refundSummary(data: MerchantData, { PaperNO }: Order) {
  const approved = data.refunds.filter((refund) => refund.PaperNO === PaperNO && refund.Tag === REFUND.approved)
  const returned = approved.flatMap(({ lines }) => lines)
  return {
    RefundSuccessAmount: total(refunded(data, PaperNO)),
    ReturnGoodsQty: sum(...returned.map(({ Qty }) => Qty)),
    ReturnGoodsAmount: sum(...returned.map(({ Amount }) => Amount)),
  }
}
