import type { CommissionType } from './catalogue'
import type { CardGift, CardMovement, Grant, MemberPackage } from './members'
import type { Flag } from './merchant'
import type { MerchantData } from '.'

export const ORDER = { paid: 0, cancelled: 2, unpaid: 20 } as const
export type OrderTag = (typeof ORDER)[keyof typeof ORDER]

/** What a line sells or uses up. */
export const LINE = {
  dish: 0,
  goods: 2,
  service: 3,
  giftService: 10,
  giftGoods: 11,
  /** Paid from a stored-value card, as the next one. */
  cardService: 12,
  cardGoods: 13,
  topUp: 14,
  cardPackage: 15,
  packageService: 20,
  package: 21,
  packageGoods: 22,
} as const
export type LineType = (typeof LINE)[keyof typeof LINE]

/** Cash, the balance of a card, the customer's phone, and the merchant's own ways. */
export const PAY_CODES = [
  'XianJin',
  'DebitCard',
  'QRCode',
  'Pay1',
  'Pay2',
  'Pay3',
  'Pay4',
  'Pay5',
  'Pay6',
  'Pay7',
  'Pay8',
] as const
export type PayCode = (typeof PAY_CODES)[number]
export type Payments = Partial<Record<PayCode, number>>

/** What one employee earns on a line. */
export interface Credit {
  EmployeeID: string
  /** 1: the customer asked for this employee, so the `Assign...` figures count and not the plain ones. */
  IsAssign: Flag
  /** 1 to 3 where work is shared by station, else 0. */
  WorkStationType: number
  WorkCommission: number
  WorkCommissionType: CommissionType
  AssignWorkCommission: number
  AssignWorkCommissionType: CommissionType
  /** On a surcharge. */
  ExtWorkCommission: number
  GEWorkCommission: number
  GEWorkCommissionType: CommissionType
  WorkCommissionItem: number
  SaleCommission: number
  SaleCommissionType: CommissionType
  TipAmount: number
}

/** A dish that belongs to a combo; chosen ones have a group. */
export interface ComboPart {
  RelContentID: string
  RelContentDesc: string
  GroupDesc: string
  Number: number
  /** On top of the combo's price. */
  SalePrice: number
  SKU: string
  SKUKV: string
}

/** What a sale will grant. */
export type Content = Omit<Grant, 'PaperNO' | 'MemberID' | 'Used' | 'FirstConsumeDate' | 'BegDate'>

export interface OrderLine {
  /** From 1, over all lines of the order. */
  Idx: number
  Type: LineType
  RelContentID: string
  RelContentName: string
  Number: number
  /** All pieces at list price. */
  OrigPrice: number
  /** What the whole line costs, its share of an order's discount taken off. */
  SalePrice: number
  /** A surcharge, or a reduction below 0. */
  Extracharge: number
  /** Per cent of the list price that is charged. */
  Discount: number
  /** The part of `SalePrice` that a card's balance paid. */
  CardAmount: number
  /** The part of `SalePrice` that the customer still owed after the sale. */
  Arrears: number
  /** What the line earns once its arrears are paid, if the sale has credited only what was paid. */
  OwedCommission?: number
  /** A top-up's bonus. */
  GiveAmount: number
  /** The card that is topped up or pays, and the package that is used. */
  CardID: string
  CardIdx: number
  /** The sale that granted the gift or package: the one used here, or the one bought. */
  CardPaperNO: string
  GroupNO: string
  /** What comes with a card or package sold, when it was changed for this sale. */
  contents?: Content[]
  Memo: string
  /** Chosen options, as text and as keys. */
  SKU: string
  SKUKV: string
  combo?: ComboPart[]
  /** The pets that were served. */
  PetNO?: string[]
  /** The platform voucher that paid for the line. */
  DMCode?: string
  credits: Credit[]
}

export interface Delivery {
  /** 0 not sent, 1 sent, 2 on its way, 20 done, 50 cancelled, 99 error. */
  DeliveryTag: number
  DeliverException: string
  /** The time asked for; empty: at once. */
  DeliverDate: string
  DeliveryFinishDate: string
  Name: string
  Mobile: string
  Address: string
  AddressName: string
  Area: string
}

export interface Order {
  PaperNO: string
  StoreID: string
  /** Walk-ins have a number of their own for each visit. */
  MemberID: string
  NonMember: Flag
  NonMemberUserName: string
  NonMemberMobile: string
  ChargeDay: string
  CreateDate: string
  /** Who took the order. */
  EmployeeID: string
  Tag: OrderTag
  lines: OrderLine[]
  /** How the lines and the tip were paid, or will be while the order is unpaid. */
  payments: Payments
  TipAmount: number
  /** Taken off the dishes, and off the whole order: money that the lines no longer contain. */
  GoodsDiscount: number
  Discount: number
  Memo: string
  SignaturePicUrl: string
  /** The wallet behind a payment by phone: "WECHAT", "ALIPAY". */
  Wallet: string
  /** The wallet of the customer who was asked to pay by phone, as long as the acquirer would still take the payment. */
  AskedWallet?: string
  /** 1 delivery, 2 pick-up, 4 express, else at the till. */
  DistributionType: number
  delivery?: Delivery
  /** The number that is called when the order is ready, and how often it was; 0 without one. */
  SeqOrderNO: number
  CallQty: number
  /** 1: the customer has it, so the number is called no more. */
  IsTaken: Flag
  /** The table order that was settled; empty otherwise. */
  TablePaperNO: string
  /** The points that the member got for it, and those that refunds have left. */
  PointsGiven: number
  Points: number
}

/** Money that came in later for a line with arrears; it has an order number of its own. */
export interface Repayment {
  PayPaperNO: string
  PaperNO: string
  OrderIdx: number
  StoreID: string
  EmployeeID: string
  ChargeDay: string
  CreateDate: string
  Tag: OrderTag
  /** As in an order. */
  AskedWallet?: string
  payments: Payments
}

/** What came with an order: money on cards with its gifts, and packages with their contents. */
export interface Granted {
  topUps: CardMovement[]
  cardGifts: CardGift[]
  memberPackages: MemberPackage[]
  packageContents: Grant[]
}

export const REFUND = { pending: 0, rejected: 1, approved: 2, failed: 99 } as const

/** Each share of a refund is paid out by itself: by the acquirer, by hand, and to the card. */
export type RefundShare = 'QRCodeRefundTag' | 'ManualRefundTag' | 'DebitCardTag'

/** Money and goods that go back, share by share; a cancelled order asks for all that it has brought in. */
export interface Refund {
  ReturnPaperNO: string
  PaperNO: string
  StoreID: string
  EmployeeID: string
  CreateDate: string
  Tag: (typeof REFUND)[keyof typeof REFUND]
  /** 100 an amount or some goods, 0 the whole order. */
  Type: 0 | 100
  payments: Payments
  /** The part of `payments` that was a tip. */
  TipAmount: number
  lines: RefundLine[]
  /** Per share: 0 open, 2 done. */
  QRCodeRefundTag: 0 | 2
  ManualRefundTag: 0 | 2
  DebitCardTag: 0 | 2
  /** Who has paid out which share, and when. */
  payouts: Array<{ share: RefundShare; EmployeeID: string; CreateDate: string }>
  /** When the cash and the merchant's own ways were approved. */
  CheckDate: string
  /** 1: the acquirer refused its share, so the customer got it in cash. */
  QRCodeInCash: Flag
  /** What a void has taken from the member. A rejection gives it back. */
  granted?: Granted
}

export interface RefundLine {
  OrderIdx: number
  Qty: number
  Amount: number
  /** 0 stock stays, 1 back to stock, 2 written off. */
  StockHandleType: number
}

/** A sale put aside; the app keeps it as one escaped text. */
export interface HeldOrder {
  PaperNO: string
  /** The number that the user typed. */
  ServicePaperNO: string
  StoreID: string
  EmployeeID: string
  /** Empty for a walk-in, as the card when none pays. */
  MemberID: string
  CardID: string
  CardIdx: string
  /** 1 single sale, 2 paid from a card. */
  Type: number
  JSON: string
  /** What the lines cost when it was put aside: by the catalogue, and by whoever may change prices. */
  AgreedPrices: Array<{ ID: string; Price: number }>
  /** Its items as they were each time it was put aside, with their commissions. */
  AgreedItems: Pick<MerchantData, 'services' | 'goods' | 'packageProducts'>[]
  /** The minute that somebody has chosen for the sale who may change dates, or empty. */
  AgreedDate: string
  CreateDate: string
  /** The sale that it became; empty while it waits. */
  OrderPaperNO: string
}

/** A change of a line's credits that the employees concerned agree to, or don't. */
export interface CommissionCheck {
  PaperNO: string
  RelPaperNO: string
  OrderIdx: number
  /** The line's tips before the change, which moves them but never changes their sum. */
  TipAmount: number
  CreateDate: string
  answers: (Credit & {
    /** "I" added, "U" changed, "D" removed. */
    UpdateFlag: 'I' | 'U' | 'D'
    /** 0 pending, 2 agreed, 3 disagreed. */
    Tag: 0 | 2 | 3
  })[]
}

/** A voucher of a platform that the store has verified. */
export interface Voucher {
  Code: string
  /** 1 Douyin, 2 Meituan. */
  Type: 1 | 2
  Title: string
  PayAmount: number
  StoreID: string
  EmployeeID: string
  CreateDate: string
  RelPaperNO: string
}

/** Bought or claimed in the merchant's mini-program, and verified in the store by its code. */
interface OnlineClaim {
  PaperNO: string
  VerificationCode: string
  MemberID: string
  CreateDate: string
  /** Who verified it, and when; empty until then. */
  EmployeeID: string
  VerificationDate: string
}
export interface OnlinePurchase extends OnlineClaim {
  RelContentName: string
}
export interface Coupon extends OnlineClaim {
  Title: string
  ConditionDesc: string
  DiscountDesc: string
  /** 3 valid for everything, 4 for the `goods` named. */
  GoodsType: 3 | 4
  /** 0 package, 1 goods, 2 service. */
  goods: { GoodsDesc: string; GoodsType: 0 | 1 | 2 }[]
}

export interface OrdersPart {
  /** In the order of their time. */
  orders: Order[]
  repayments: Repayment[]
  refunds: Refund[]
  heldOrders: HeldOrder[]
  commissionChecks: CommissionCheck[]
  vouchers: Voucher[]
  onlinePurchases: OnlinePurchase[]
  coupons: Coupon[]
}

export const emptyOrders = (): OrdersPart => ({
  orders: [],
  repayments: [],
  refunds: [],
  heldOrders: [],
  commissionChecks: [],
  vouchers: [],
  onlinePurchases: [],
  coupons: [],
})
