import { subtract, sum } from '../amounts'
import {
  LINE,
  ORDER,
  PAY_CODES,
  type MemberCard,
  type MerchantData,
  type Order,
  type OrderLine,
  type Payments,
} from '../model'
import { Refusal } from '../refusal'
import { businessDay } from '../storeTime'
import { creditsOf, owedCommission, type Server } from './credits'
import { spread } from './shares'

/** A line as it is sold: with its credits, or with the employees whose credits are to be worked out. */
export type NewLine = Partial<OrderLine> &
  Pick<OrderLine, 'Type' | 'RelContentID' | 'RelContentName' | 'SalePrice'> & { servers?: Server[] }

/** `Discount` is money that still has to be taken off the lines. Without a `MemberID` the customer is a walk-in. */
export type Sale = Partial<Omit<Order, 'lines' | 'Tag' | 'ChargeDay' | 'NonMember'>> &
  Pick<Order, 'StoreID' | 'EmployeeID' | 'CreateDate'> & {
    lines: NewLine[]
    /** What each card pays, if the till has spread the order over several of them. */
    cardShares?: { card: MemberCard; amount: number }[]
    /** The customer has had the goods already, so a lack of stock is no reason to refuse the sale. */
    isHandedOut?: boolean
  }

const FOR_WALK_INS: number[] = [LINE.dish, LINE.goods, LINE.service]

export const total = (payments: Payments) => sum(...Object.values(payments))

/** By each way of payment, what came in less what went back. */
export const balanceOf = (received: Payments[], back: Payments[] = []): Payments =>
  Object.fromEntries(
    PAY_CODES.map((code) => [
      code,
      subtract(sum(...received.map((payments) => payments[code])), ...back.map((payments) => payments[code])),
    ]),
  )

/** What the lines cost, without the tip. */
export const priceOf = ({ lines }: Pick<Order, 'lines'>) => sum(...lines.map(({ SalePrice }) => SalePrice))

function completeLine(data: MerchantData, { servers = [], ...given }: NewLine, index: number, MemberID: string) {
  const line: OrderLine = {
    Idx: index + 1,
    Number: 1,
    OrigPrice: given.SalePrice,
    Extracharge: 0,
    Discount: 100,
    CardAmount: 0,
    Arrears: 0,
    GiveAmount: 0,
    CardID: '',
    CardIdx: 0,
    CardPaperNO: '',
    GroupNO: '',
    Memo: '',
    SKU: '',
    SKUKV: '',
    credits: [],
    ...given,
  }
  if (servers.length) line.credits = creditsOf(data, line, MemberID, servers)
  if (line.Arrears) line.OwedCommission = owedCommission(data, line, MemberID)
  return line
}

/** Some tills name only the whole amount that the card pays: it then goes to the lines from the top. */
function fillCardAmounts({ lines, payments }: Order) {
  if (!payments.DebitCard) return
  let left = subtract(payments.DebitCard, ...lines.map(({ CardAmount }) => CardAmount))
  for (const line of lines) {
    const part = Math.max(0, Math.min(left, subtract(line.SalePrice, line.CardAmount, line.Arrears)))
    line.CardAmount = sum(line.CardAmount, part)
    left = subtract(left, part)
  }
}

/** The whole order, still without a number and without any effect. */
export function draftOrder(data: MerchantData, { lines, Discount = 0, ...sale }: Sale): Order {
  const store = data.stores.find(({ StoreID }) => StoreID === sale.StoreID)
  if (!store) throw new Refusal('This store is not known.')
  const { MemberID = '' } = sale
  const off = spread(Discount, Discount ? lines.map(({ SalePrice }) => SalePrice) : [])
  const order: Order = {
    PaperNO: '',
    NonMember: MemberID ? 0 : 1,
    NonMemberUserName: '',
    NonMemberMobile: '',
    payments: {},
    TipAmount: 0,
    GoodsDiscount: 0,
    Memo: '',
    SignaturePicUrl: '',
    Wallet: '',
    DistributionType: 0,
    SeqOrderNO: 0,
    CallQty: 0,
    IsTaken: 0,
    TablePaperNO: '',
    PointsGiven: 0,
    Points: 0,
    ...sale,
    MemberID,
    ChargeDay: businessDay(sale.CreateDate, store),
    Discount,
    Tag: sale.payments?.QRCode ? ORDER.unpaid : ORDER.paid,
    lines: lines.map((line, index) => {
      const SalePrice = off.length ? subtract(line.SalePrice, off[index]) : line.SalePrice
      return completeLine(data, { ...line, SalePrice }, index, MemberID)
    }),
  }
  fillCardAmounts(order)
  return order
}

export function checkAmounts(data: MerchantData, order: Order) {
  const { lines, payments, TipAmount } = order
  if (!lines.length) throw new Refusal('The order is empty.')
  if (order.NonMember && lines.some(({ Type }) => !FOR_WALK_INS.includes(Type))) {
    throw new Refusal('Cards and packages are for members only.')
  }
  // The bonus of one top-up would pay for the next.
  if (lines.some(({ Type, CardAmount }) => Type === LINE.topUp && CardAmount)) {
    throw new Refusal('A card cannot pay for a top-up.')
  }
  const amounts = lines.flatMap(({ SalePrice, CardAmount, Arrears }) => [
    CardAmount,
    Arrears,
    CardAmount || Arrears ? subtract(SalePrice, CardAmount, Arrears) : SalePrice,
  ])
  if ([...amounts, TipAmount, ...Object.values(payments)].some((amount) => !(amount >= 0))) {
    throw new Refusal('An amount is below zero.')
  }
  const due = subtract(sum(TipAmount, priceOf(order)), ...lines.map(({ Arrears }) => Arrears))
  const fromCards = sum(...lines.map(({ CardAmount }) => CardAmount))
  if (due !== total(payments) || fromCards !== (payments.DebitCard ?? 0)) {
    throw new Refusal(`The payments must add up to ${due}.`)
  }
  // A table's preliminary bill waits as a QR payment, also where the merchant takes none.
  if (payments.QRCode && !data.merchant.LaKaLaMerchantNO && !order.TablePaperNO)
    throw new Refusal('Payment by QR code is not set up.')
}
