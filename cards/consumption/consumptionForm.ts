/*
 * Turns an order paid from a member's card balance into the flat post that the booking sends.
 * sentLines prepares the order's lines once for each form; the helpers filter them by type and lay
 * them out as parallel arrays, where the same position in each array of a group belongs to one
 * row. orderIdx links employee, pet and deduction rows back to their line. commonFields joins
 * these parts, cardForm adds order details and payment for one card, and tiersForm drops some
 * fields and adds the amount drawn from each tier.
 */
import {
  columns,
  goodsFields,
  orderTime,
  sentLines,
  serviceFields,
  type SentCredit,
  type SentLine,
} from '@/checkout/order/orderPayload'
import { itemIDOf, type LineType, type OrderConfirmValue } from '@/checkout/order/orderValue'
import { sumOf } from '@/checkout/order/totals'
import { payFields } from '@/checkout/payment/paySplit'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import { toNumber } from '@/core/values/money'
import type { CardKey } from './cardCatalogue'
import { tierItemID } from './cardSpread'

const ofType = (lines: SentLine[], type: LineType) => lines.filter(({ line }) => line.type === type)

/** Returns one row for each employee of each line, with the line's own commission beside the employee's share. */
const creditsOf = (lines: SentLine[]) =>
  lines.flatMap(({ own, credits }) => credits.map((credit) => ({ ...credit, own })))

/**
 * A line with two pets gives two rows with the same orderIdx, and a line without pets gives none,
 * so these arrays can be longer or shorter than those of the lines.
 */
const petsOf = (lines: SentLine[]) =>
  lines.flatMap(({ line, orderIdx }) => (line.pet ?? []).map((PetNO) => ({ PetNO, orderIdx })))

/** By station, an employee whom the customer did not ask for is sent with the type of the ordinary work. */
const assignTypeOf = ({ workStationType, isAssign, workCommissionType, assignWorkCommissionType }: SentCredit) =>
  workStationType && !isAssign ? workCommissionType : assignWorkCommissionType

/**
 * Adds the balance and cash parts of each service to the shared service fields. The additions are
 * spread last, so where a name occurs in both, the value from here is sent.
 */
function cardServiceFields(lines: SentLine[], CardID: CardKey['CardID']) {
  const services = ofType(lines, 'service')
  return {
    ...serviceFields(lines),
    ...columns(services, { ServiceConsume: ({ consume }) => consume, ServiceCash: ({ cash }) => cash }),
    ...columns(creditsOf(services), {
      ServiceEmployeeCardPaperNO: () => CardID,
      ServiceEmployeeAssignWorkCommissionType: assignTypeOf,
    }),
    ...columns(petsOf(services), {
      ServicePetNO: ({ PetNO }) => PetNO,
      ServicePetOrderIdx: ({ orderIdx }) => orderIdx,
    }),
  }
}

function cardGoodsFields(lines: SentLine[], CardID: CardKey['CardID']) {
  const goods = ofType(lines, 'goods')
  return {
    ...goodsFields(lines),
    ...columns(goods, { GoodsConsume: ({ consume }) => consume, GoodsCash: ({ cash }) => cash }),
    ...columns(creditsOf(goods), { GoodsEmployeeCardPaperNO: () => CardID }),
  }
}

// The backend spells the commission fields `Time…` and all others `Times…`.
function packageFields(lines: SentLine[], CardID: CardKey['CardID']) {
  // The first group has one row for each package line, the second one for each employee on it. A
  // package line with two employees therefore adds one TimesQty and two TimesEmployeeID values.
  const packages = ofType(lines, 'debitcard_consume_times')
  return {
    ...columns(packages, {
      TimesID: ({ itemID }) => itemID,
      TimesQty: ({ line }) => toNumber(line.qty),
      TimesExtracharge: ({ line }) => toNumber(line.extracharge),
      TimesTotal: ({ total }) => total,
      TimesMemo: ({ line }) => line.memo,
      TimesOrderIdx: ({ orderIdx }) => orderIdx,
      TimeSaleCommissionType: ({ own }) => own.saleCommissionType ?? '',
      TimeSaleCommission: ({ own }) => toNumber(own.saleCommission),
      TimesConsume: ({ consume }) => consume,
      TimesCash: ({ cash }) => cash,
    }),
    ...columns(creditsOf(packages), {
      TimesEmployeeCardPaperNO: () => CardID,
      TimesEmployeeTimesID: ({ itemID }) => itemID,
      TimesEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
      TimesEmployeeID: ({ EmployeeID }) => EmployeeID,
      TimeEmployeeSaleCommissionType: ({ own }) => own.saleCommissionType ?? '',
      // Each employee's row has the commission of the whole line, not a share.
      TimeEmployeeSaleCommission: ({ own }) => toNumber(own.saleCommission),
    }),
  }
}

/**
 * The two assign arrays stay empty for gifts, even if the customer asked for an employee. cardForm
 * sends the zeros of GiveServiceEmployeeExtWorkCommission as they are, while tiersForm puts each
 * employee's own amount in their place.
 */
function giftServiceFields(lines: SentLine[], CardID: CardKey['CardID']) {
  const gifts = ofType(lines, 'give_service')
  return {
    ...columns(gifts, {
      // The gift is named by contentID here, whereas deductionFields names the same line by the ID
      // in its key; orderIdx is what ties the two together.
      GiveServiceID: ({ line }) => line.contentID,
      GiveServicePaperNO: ({ line }) => line.paperno,
      GiveServiceGroupNO: ({ line }) => line.groupno,
      GiveServiceQty: ({ line }) => toNumber(line.qty),
      GiveServiceTotal: ({ total }) => total,
      GiveServiceExtracharge: ({ line }) => toNumber(line.extracharge),
      GiveServiceMemo: ({ line }) => line.memo,
      GiveServiceOrderIdx: ({ orderIdx }) => orderIdx,
      GiveServiceWorkCommission: ({ own }) => toNumber(own.workCommission),
      GiveServiceWorkCommissionType: ({ own }) => own.workCommissionType ?? '',
      GiveServiceExtWorkCommission: ({ own }) => toNumber(own.extWorkCommission),
      GiveServiceConsume: ({ consume }) => consume,
      GiveServiceCash: ({ cash }) => cash,
    }),
    GiveServiceAssignWorkCommission: [],
    GiveServiceAssignWorkCommissionType: [],
    ...columns(creditsOf(gifts), {
      GiveServiceEmployeeCardPaperNO: () => CardID,
      GiveServiceEmployeeServiceID: ({ line }) => line.contentID,
      GiveServiceEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
      GiveServiceEmployeeID: ({ EmployeeID }) => EmployeeID,
      GiveServiceEmployeeWorkCommission: ({ workCommission }) => workCommission,
      GiveServiceEmployeeWorkCommissionType: ({ workCommissionType }) => workCommissionType,
      GiveServiceEmployeeExtWorkCommission: () => 0,
    }),
    ...columns(petsOf(gifts), {
      GiveServicePetNO: ({ PetNO }) => PetNO,
      GiveServicePetOrderIdx: ({ orderIdx }) => orderIdx,
    }),
  }
}

/**
 * Gift goods carry no prices or commission, and deductionFields leaves them out, so this post
 * shows nothing taken from the balance for them.
 */
function giftGoodsFields(lines: SentLine[], CardID: CardKey['CardID']) {
  const gifts = ofType(lines, 'give_goods')
  return {
    ...columns(gifts, {
      GiveGoodsID: ({ line }) => line.contentID,
      GiveGoodsGroupNO: ({ line }) => line.groupno,
      GiveGoodsPaperNO: ({ line }) => line.paperno,
      GiveGoodsQty: ({ line }) => toNumber(line.qty),
      GiveGoodsMemo: ({ line }) => line.memo,
      GiveGoodsOrderIdx: ({ orderIdx }) => orderIdx,
    }),
    ...columns(creditsOf(gifts), {
      GiveGoodsEmployeeCardPaperNO: () => CardID,
      GiveGoodsEmployeeGoodsID: ({ line }) => line.contentID,
      GiveGoodsEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
      GiveGoodsEmployeeID: ({ EmployeeID }) => EmployeeID,
    }),
  }
}

/** What each line takes from the balance. A complimentary service from a group is named by its group here. */
const deductionFields = (lines: SentLine[]) =>
  columns(
    lines.filter(({ line }) => line.type !== 'give_goods'),
    {
      ConsumeContentID: ({ key, line, itemID }) => (line.type === 'give_service' ? itemIDOf(key) : itemID),
      ConsumeOrderIdx: ({ orderIdx }) => orderIdx,
      ConsumeAmount: ({ consume }) => consume,
    },
  )

interface Redemption extends CardKey {
  StoreID: Code
}

/**
 * Shared by both forms. Consume is the order's whole amount from the balance, while
 * deductionFields gives the amount for each line. CardID is handed on because the employee rows
 * repeat it.
 */
const commonFields = (order: OrderConfirmValue, lines: SentLine[], redemption: Redemption) => {
  const { CardID, CardIdx, MemberID, StoreID } = redemption
  return {
    CardID,
    CardIdx,
    MemberID,
    StoreID,
    Consume: toNumber(order.pay.consume),
    SignaturePicUrl: order.signature.url,
    ...cardServiceFields(lines, CardID),
    ...cardGoodsFields(lines, CardID),
    ...packageFields(lines, CardID),
    ...giftServiceFields(lines, CardID),
    ...giftGoodsFields(lines, CardID),
    ...deductionFields(lines),
  }
}

/** Returns the post for an order that one card pays for. */
export const cardForm = (order: OrderConfirmValue, redemption: Redemption, now: Date) => ({
  Sex: order.Sex,
  MakeOrder_PaperNO: order.MakeOrder_PaperNO ?? '',
  OrderDate: orderTime(order.OrderDate, now),
  ...payFields(order.pay),
  ...commonFields(order, sentLines(order), redemption),
})

/**
 * Names that tiersForm removes from the common fields. The filter compares exact names, so a field
 * renamed in a helper must be renamed here too, or it slips into that post.
 */
const ONE_CARD_ONLY = new Set([
  'GoodsSaleCommission',
  'GoodsSaleCommissionType',
  'GoodsEmployeeSaleCommission',
  'GoodsEmployeeSaleCommissionType',
  'ServicePetNO',
  'ServicePetOrderIdx',
  'ServiceEmployeeWorkStationType',
  'GiveServicePetNO',
  'GiveServicePetOrderIdx',
])

/** Returns the post for an order that is spread over all of a member's cards of one product. */
export function tiersForm(order: OrderConfirmValue, redemption: Redemption) {
  const lines = sentLines(order, tierItemID)
  const common = Object.entries(commonFields(order, lines, redemption)).filter(([name]) => !ONE_CARD_ONLY.has(name))
  // Cards without a consume list are left out. The rest are sorted by tier as numbers, so 10
  // follows 9, where text order would put it first. filter has already made a new array, so
  // sorting leaves order.pay.debitcard as it was.
  const reached = (order.pay.debitcard ?? [])
    .filter(({ consume }) => consume)
    .sort((one, other) => Number(one.CardIdx) - Number(other.CardIdx))
  // The order of these spreads matters. The extra commission comes after the zeros that
  // giftServiceFields gave the same field, so the employee's own amount wins.
  return {
    ...payFields(order.pay, { ownMethods: false }),
    ...Object.fromEntries(common),
    ...columns(creditsOf(ofType(lines, 'give_service')), {
      GiveServiceEmployeeExtWorkCommission: ({ entry }) => toNumber(entry.extWorkCommission),
    }),
    ...columns(reached, {
      DebitCardConsume_CardIdx: ({ CardIdx }) => Number(CardIdx),
      // One amount for each tier, in the same order as the indexes above. Draws with a
      // consumeDiscount of 30 and 20 on one card give 50.
      DebitCardConsume_Amount: ({ consume = [] }) => sumOf(consume.map((draw) => draw.consumeDiscount)).toNumber(),
    }),
  }
}

export type ConsumptionForm = ReturnType<typeof cardForm> | ReturnType<typeof tiersForm>

/**
 * Both kinds of form go to the same endpoint, with nothing but their fields to tell them apart.
 */
export const consumptionBooking = (form: ConsumptionForm) =>
  booking<{ OrderPaperNO: string }>('App_V2DebitCardConsume', form, { showToast: false })
