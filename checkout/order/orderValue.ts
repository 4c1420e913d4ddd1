import type { Amount } from '@/core/values/money'
import type { OWN_PAY_CODES } from '@/core/orders/payCodes'
import { isCode, type Code } from '@/core/values/codes'
import type { CardContentMap } from '../content/cardContent'

/** What a line sells or uses up. */
export type LineType =
  | 'service'
  | 'goods'
  /** A stored-value card, new or topped up. */
  | 'debitcard'
  /** A package, and one that is bought with a card. */
  | 'times'
  | 'debitcard_consume_times'
  /** Free with a card. */
  | 'give_service'
  | 'give_goods'
  /** Taken from a package. */
  | 'times_service'
  | 'times_goods'
  /** Put into a package that is made for the member. */
  | 'package_service'
  | 'package_goods'

/** Senior, intermediate and junior technician. */
export const STATIONS = [1, 2, 3] as const
export type Station = (typeof STATIONS)[number]

/** Amounts are numbers, or strings while being typed: read them with `readAmount`. Flags are 1 or 0, as `Code`. */
export interface OrderLine {
  type: LineType
  desc: string
  qty: Amount
  /** The unit price; on a card line, the top-up amount. */
  price: Amount
  /** The price that comes back when a price switch is turned off. */
  price_copy?: Amount
  /** Without any discount. A typed price replaces it, until a price switch brings `origPrice_copy` back. */
  origPrice?: Amount
  origPrice_copy?: Amount
  /** The trial price, and whether it is in use. */
  firstPrice?: Amount
  isFirst?: boolean
  /** The price of the member's grade, and whether it is in use. */
  gradePrice?: Amount
  isGrade?: boolean
  /** The surcharge for the whole line; a discount is negative. */
  extracharge?: Amount
  /** What the customer will owe. */
  arrear?: Amount
  memo: string
  /** The price when the line was made. */
  total?: Amount
  /** With type 1, the per cent of the price that the card charges. */
  discount?: Amount
  discountType?: Code
  cateNO?: Code
  cateUpNO?: Code
  /** The pets served, by `PetNO`. */
  pet?: Code[]
  /** The code of a platform's voucher, and the price that came with it. */
  DMCode?: string
  voucherPrice?: Amount
  /** The bonus that is added to a top-up. */
  giveAmount?: Amount
  modifyDebitCard?: CardContentMap
  modifyTimes?: CardContentMap
  /** 1 once the content was edited for this sale. */
  IsCustom?: Code
  IsLoader?: boolean
  /** After such an edit, `CardID` is the line's whole key. */
  CardID?: Code
  CardIdx?: Code
  /** Where a gift or a use comes from: the sale that granted it, its group of alternatives, the item chosen. */
  paperno?: Code
  groupno?: Code
  contentID?: Code
  /** If 0, the uses are limited and `Number` of them are left. */
  NumberEnabled?: Code
  Number?: Amount
}

/** How a line is paid. */
export interface LinePay {
  /** The part paid in money, by any payment method. */
  cash: Amount
  /** From the balance of a card. */
  consume: Amount
  /** The card's factor: 0.85, or 1 for none. */
  discount?: Amount
  consumeBalance?: CardSpread
}

/** What one of the member's cards pays of a line. */
export interface CardDraw {
  cardIdx: Code
  contentID: string
  /** The part of the undiscounted value that the card covers, and what it pays for that. */
  consumePrice: Amount
  consumeDiscount: Amount
  discount: Amount
  workCommissionDiscount: Amount
}

/** One of the cards that an order is spread over. */
export interface PayingTier {
  CardIdx: Code
  /** The balance, less what the lines have drawn. */
  Amount: Amount
  WorkCommissionDiscount: Amount
  /** The draws so far. Missing until a line reaches the card. */
  consume?: CardDraw[]
}

export interface CardSpread {
  consume: Amount
  cash: Amount
  consumeList: CardDraw[]
}

type Stationed<Name extends string> = Name | `${Name}${Station}`
type Earned = 'saleCommission' | 'workCommission' | 'assignWorkCommission'

/** Everything that a line earns for its employees, and that is shared among them. */
export type CommissionField = Stationed<Earned> | 'extWorkCommission' | 'geWorkCommission'

type Rate =
  | Stationed<`orig${Capitalize<Earned>}`>
  | 'origExtWorkCommission'
  | 'origLEWorkCommission'
  | 'origGEWorkCommission'
  | 'costCommission'
  | 'origCostCommission'
  | 'debitCardSaleCommission'
  | 'origDebitCardSaleCommission'

/** 1 and 2 are paid in cash, 3 and 4 count as performance; 1 and 3 are so much for each piece, 2 and 4 a percentage. */
export type CommissionTypeField =
  | Stationed<`${Earned}Type`>
  | Stationed<`orig${Capitalize<Earned>}Type`>
  | 'geWorkCommissionType'
  | 'costCommissionType'
  | 'origCostCommissionType'
  | 'debitCardSaleCommissionType'

/** The rates of the catalogue (`orig...`), and what the line earns by them. */
export type LineCommission = { [Field in CommissionField | Rate]?: Amount } & { [Field in CommissionTypeField]?: Code }

/** Somebody credited on a line, with the shares of what the line earns. */
export type LineEmployee = { [Field in CommissionField]?: Amount } & {
  name: string
  /** The station, or the kind of employee where sales are credited by kind. */
  employeeType?: Code
  /** The customer asked for this employee. */
  isAssign?: boolean
  saleCommissionType?: Code
}

/** Keyed by `employeeKey`; `readEmployeeKey` takes a key apart. */
export type LineEmployees = Record<string, LineEmployee>

export type OwnPayCode = (typeof OWN_PAY_CODES)[number]

export type OrderPay = { [Code in OwnPayCode]?: Amount } & {
  /** To be collected in money, the tip included. */
  amount: Amount
  xianjin: Amount
  qrcode: Amount
  /** From the balance of a card, and what is left on it. */
  consume?: Amount
  balance?: Amount
  /** The cards that pay, if there are several. */
  debitcard?: PayingTier[]
}

/** What sales of every kind have. */
export interface UnsentSale {
  pay: OrderPay
}

export interface Pet {
  PetNO: Code
  PetName: string
}

export interface EmployeeTip {
  employeeId: string
  tipAmount: Amount
}

export interface LineTip extends EmployeeTip {
  /** The line's place in the order, from 1. */
  orderIdx: number
}

/** The fields that the tip editor works on. */
export interface TipValue {
  /** Part of `pay.amount`. */
  TipAmount?: Amount
  OrderTipEnabled?: Code
  OrderTipChoise?: string
  EmployeeTipAllocations?: EmployeeTip[]
  EmployeeTipDetails?: LineTip[]
  pay?: OrderPay
}

export type LineEditor =
  | 'OrderConfirmEmployeeCommission'
  | 'OrderConfirmPetSelect'
  | 'OrderConfirmQty'
  | 'OrderConfirmPrice'
  | 'OrderConfirmExtracharge'
  | 'OrderConfirmArrear'
  | 'OrderConfirmMemo'

export type EmployeePicker = 'OrderConfirmEmployeeSelect' | 'OrderConfirmEmployeeWorkStationSelect'

/**
 * An order in the making. The sale page owns it; the components of the checkout change its fields in place. Whoever
 * reads lines walks `data`: a deleted line leaves its entries in the other maps behind.
 */
export interface OrderConfirmValue extends TipValue, UnsentSale {
  data: Record<string, OrderLine>
  data_pay: Record<string, LinePay>
  commission: Record<string, LineCommission>
  employee: Record<string, LineEmployees>
  /** How many lines the stepper has made of each service. */
  data_service_qty: Record<string, number>
  pay: OrderPay
  /** The editor of the line `key`, and the employee picker above it. */
  control1: { name: LineEditor | ''; key: string; show: boolean }
  control2: { name: EmployeePicker | ''; key: string; show: boolean; workStationType?: Station }
  /** Only if somebody has chosen another time. Otherwise an order counts when it is paid. */
  OrderDate?: Date
  Sex: '男' | '女'
  /** The walk-in customer. */
  userinfo: { mobile: string; username: string }
  signature: { url: string; show: boolean }

  // The merchant's settings, as they come with the sale's data.
  ModifyOrderDate: Code
  /** The default payment method: cash if 0, otherwise the QR payment. */
  DefaultPayType: Code
  ModifyGoodsServiceDebitTimesPrice: Code
  /** 1: one work commission for a line, 2: one for each station. */
  workCommissionType: Code
  /** 2: sales are credited by the kind of employee. */
  saleCommissionGoodsType: Code
  saleCommissionCardType: Code
  modifyDebitCardGiveService: Code
  modifyDebitCardGiveGoods: Code
  modifyDebitCardAmount: Code
  modifyTimesContentGoods: Code
  modifyTimesContentService: Code
  /** The merchant's trade. */
  SysVersion?: string
  MemberPet?: Pet[]

  // The held order that this one continues, and its customer.
  MakeOrder_PaperNO?: Code
  /** The shares with which it was held. They stay for as long as a line earns the same for the same people. */
  savedShares?: Record<string, LineEmployees>
  MemberID?: Code
  UserName?: string
  Mobile?: string
  CardID?: Code
  CardIdx?: Code
}

export const createOrderValue = (given: Partial<OrderConfirmValue> = {}): OrderConfirmValue => ({
  data: {},
  data_pay: {},
  commission: {},
  employee: {},
  data_service_qty: {},
  pay: { amount: 0, xianjin: 0, qrcode: 0, consume: 0, balance: 0 },
  control1: { name: '', key: '', show: false },
  control2: { name: '', key: '', show: false },
  Sex: '男',
  userinfo: { mobile: '', username: '' },
  signature: { url: '', show: false },
  ModifyOrderDate: 0,
  DefaultPayType: 0,
  ModifyGoodsServiceDebitTimesPrice: 0,
  workCommissionType: 1,
  saleCommissionGoodsType: 1,
  saleCommissionCardType: 1,
  modifyDebitCardGiveService: 1,
  modifyDebitCardGiveGoods: 1,
  modifyDebitCardAmount: 1,
  modifyTimesContentGoods: 0,
  modifyTimesContentService: 0,
  TipAmount: 0,
  OrderTipEnabled: 1,
  OrderTipChoise: '',
  ...given,
})

/** Returns the catalogue id in a line key. A key is `kind_id`, sometimes with a suffix, or the id alone. */
export const itemIDOf = (lineKey: string) => lineKey.split('_')[1] ?? lineKey

/** One person may stand on a line once for each station. */
export const employeeKey = (EmployeeID: Code, station?: Station) =>
  station ? `${EmployeeID}_WorkStation${station}` : String(EmployeeID)

export function readEmployeeKey(key: string) {
  const [EmployeeID = '', suffix] = key.split('_WorkStation')
  return { EmployeeID, station: STATIONS.find((station) => isCode(station, suffix)) }
}
