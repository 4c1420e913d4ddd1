/*
 * Adds uses of a member's packages to an order and turns that order into the post. addUse writes a
 * line of type times_service or times_goods, and packageUseForm later splits the lines by that
 * type into two groups of parallel arrays. Employee and pet rows point to their line by orderIdx.
 * packageUseForm calls no calculation of totals or commission, so these must be on the order
 * beforehand.
 */
import { giftLine, type GiftEntry, type GiftItem } from '@/checkout/gifts/giftEntries'
import { addLine } from '@/checkout/order/orderLines'
import { columns, orderTime, sentLines, type SentLine } from '@/checkout/order/orderPayload'
import type { OrderConfirmValue } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import type { Session } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import { toNumber } from '@/core/values/money'
import type { PackageKey } from './memberPackage'

/**
 * The kind becomes the end of the line type in addUse, so these names must match the filters in
 * packageUseForm.
 */
export type UseKind = 'service' | 'goods'

interface Use {
  kind: UseKind
  entry: GiftEntry
  /** The entry's only item, or the alternative that was chosen. */
  item: GiftItem
  seller: Pick<Session, 'userID' | 'userName'>
}

/** Adds one use to the order. The limit and the rates are the entry's, whichever alternative is taken. */
export function addUse(order: OrderConfirmValue, { kind, entry, item, seller }: Use) {
  const { RowID, Number, NumberEnabled } = entry
  // The entry's Number and NumberEnabled come after the fields of giftLine, so they win: if wash
  // allows 99 but its entry allows 3, the line gets 3. Services also start with an empty pet list;
  // for goods, the false that is spread adds nothing.
  const line = { ...giftLine(item), Number, NumberEnabled, ...(kind === 'service' && { pet: [] }) }
  addLine(order, RowID, { type: `times_${kind}`, ...line }, { item: entry, seller })
}

/**
 * A soap from sale P2 with two employees gives one TimesGoodsID and two TimesGoodsEmployeeID
 * values, and both employee rows repeat P2.
 */
const goodsFields = (goods: SentLine[]) => ({
  ...columns(goods, {
    TimesGoodsID: ({ itemID }) => itemID,
    TimesGoodsPaperNO: ({ line }) => line.paperno,
    TimesGoodsGroupNO: ({ line }) => line.groupno,
    TimesGoodsQty: ({ line }) => toNumber(line.qty),
    TimesGoodsMemo: ({ line }) => line.memo,
    TimesGoodsOrderIdx: ({ orderIdx }) => orderIdx,
  }),
  ...columns(
    goods.flatMap(({ credits }) => credits),
    {
      TimesGoodsEmployeeGoodsID: ({ itemID }) => itemID,
      TimesGoodsEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
      TimesGoodsEmployeeID: ({ EmployeeID }) => EmployeeID,
      TimesGoodsEmployeeCardPaperNO: ({ line }) => line.paperno,
    },
  ),
})

/**
 * Lines, pets and employees have separate rows, which can differ in number. own is copied into
 * each employee's row because the GE commission type is read from the line, while the GE amount is
 * the employee's.
 */
const serviceFields = (services: SentLine[]) => ({
  ...columns(services, {
    TimesServiceID: ({ itemID }) => itemID,
    TimesServicePaperNO: ({ line }) => line.paperno,
    TimesServiceGroupNO: ({ line }) => line.groupno,
    TimesServiceQty: ({ line }) => toNumber(line.qty),
    // The total sent is the line's cash part.
    TimesServiceTotal: ({ cash }) => cash,
    TimesServiceExtracharge: ({ line }) => toNumber(line.extracharge),
    TimesServiceMemo: ({ line }) => line.memo,
    TimesServiceOrderIdx: ({ orderIdx }) => orderIdx,
    TimesServiceWorkCommission: ({ own }) => toNumber(own.workCommission),
    TimesServiceWorkCommissionType: ({ own }) => own.workCommissionType ?? '',
    TimesServiceGEWorkCommission: ({ own }) => toNumber(own.geWorkCommission),
    TimesServiceGEWorkCommissionType: ({ own }) => own.geWorkCommissionType ?? '',
    TimesServiceExtWorkCommission: ({ own }) => toNumber(own.extWorkCommission),
  }),
  ...columns(
    services.flatMap(({ line, orderIdx }) => (line.pet ?? []).map((PetNO) => ({ PetNO, orderIdx }))),
    { TimesServicePetNO: ({ PetNO }) => PetNO, TimesServicePetOrderIdx: ({ orderIdx }) => orderIdx },
  ),
  ...columns(
    services.flatMap(({ own, credits }) => credits.map((credit) => ({ ...credit, own }))),
    {
      TimesServiceEmployeeServiceID: ({ itemID }) => itemID,
      TimesServiceEmployeeCardPaperNO: ({ line }) => line.paperno,
      TimesServiceEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
      TimesServiceEmployeeID: ({ EmployeeID }) => EmployeeID,
      // This post has no separate fields for an employee whom the customer asked for.
      TimesServiceEmployeeWorkCommission: (credit) =>
        credit.isAssign ? credit.assignWorkCommission : credit.workCommission,
      TimesServiceEmployeeWorkCommissionType: (credit) =>
        credit.isAssign ? credit.assignWorkCommissionType : credit.workCommissionType,
      TimesServiceEmployeeWorkStationType: ({ workStationType }) => workStationType,
      TimesServiceEmployeeGEWorkCommission: ({ entry }) => toNumber(entry.geWorkCommission),
      TimesServiceEmployeeGEWorkCommissionType: ({ own }) => own.geWorkCommissionType ?? '',
      TimesServiceEmployeeExtWorkCommission: ({ entry }) => toNumber(entry.extWorkCommission),
    },
  ),
})

/**
 * Without a PaperNO, CardPaperNO is undefined. Consume is written after the payment fields, so it
 * replaces one that payFields may return. The three deduction arrays are always empty in this
 * post.
 */
export function packageUseForm(
  order: OrderConfirmValue,
  { MemberID, CardID, PaperNO, StoreID, now }: PackageKey & { StoreID: Code; now: Date },
) {
  // Lines are numbered before the split, so goods and services share one sequence: goods, service,
  // goods gives 1 and 3 for the goods and 2 for the service.
  const lines = sentLines(order)
  return {
    OrderDate: orderTime(order.OrderDate, now),
    MemberID,
    CardID,
    CardPaperNO: PaperNO,
    SignaturePicUrl: order.signature.url,
    ...payFields(order.pay, { ownMethods: false }),
    Consume: toNumber(order.pay.consume),
    StoreID,
    ...goodsFields(lines.filter(({ line }) => line.type === 'times_goods')),
    ...serviceFields(lines.filter(({ line }) => line.type === 'times_service')),
    ConsumeContentID: [],
    ConsumeOrderIdx: [],
    ConsumeAmount: [],
  }
}
export type PackageUseForm = ReturnType<typeof packageUseForm>
