import type { OwnPayCode } from '@/checkout/order/orderValue'
import { $frame } from '@/core/backend/frame'
import { isUnanswered } from '@/core/backend/http'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import { translate } from '@/core/language/language'
import { confirm } from '@/core/ui/dialogs'
import { logFailure } from '@/core/ui/failures'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { SettlementForm } from './settlement'

/** What tells a line from the others of its order. */
export interface LineKey {
  /** The round in which it was ordered. */
  Idx: Code
  RelContentID: Code
  /** The chosen options. It is empty for combos, which differ only by `SKUKV`. */
  SKU?: string | null
  SKUKV?: string | null
}

export interface TableLine extends LineKey {
  PaperNO: Code
  RelContentDesc: string
  /** The unit. */
  SpecType?: string
  Number: Amount
  /** The price and the options' surcharge of one piece, now and before any discount. */
  Price?: Amount
  SaleSKUPrice?: Amount
  OrigPrice?: Amount
  SaleSKUPrice_orig?: Amount
  Amount: Amount
  ComboMustGoodsJSON?: unknown
  ComboChooseGoodsJSON?: unknown
}

export interface TableOrderRecord {
  PaperNO: Code
  TableDesc?: string
  /** Portions. */
  Number?: Amount
  /** The sum of the lines, after their discounts. */
  Amount: Amount
  GoodsDiscount?: Amount
  /** Money off the whole order, not a percentage. */
  Discount?: Amount
  DefaultPayType?: Code
  OrderTipEnabled?: Code
  OrderTipChoise?: string
  /** The bill that waits for the customer's phone, its member, and what it has taken from the member's card. */
  OrderPaperNO?: Code
  MemberID?: Code
  ConsumeAmount?: Amount
  /** What the guests have paid already, while their phone has yet to pay the rest. */
  Received?: Partial<Record<'XianJin' | OwnPayCode, Amount>>
  /** The merchant's names for its own ways to pay. */
  [label: `PayDesc${number}`]: string | undefined
  $1: TableLine[]
}

/** Returns the open order of a table, or `null` if it has none. */
export async function loadTableOrder(TableNO: Code): Promise<TableOrderRecord | null> {
  const query = { TableNO, StoreID: currentSession().storeID }
  const record = await $frame.getDataObjectData<Partial<TableOrderRecord>>('APP_TradeTableOrder', query)
  return record?.PaperNO ? { Amount: 0, ...record, PaperNO: record.PaperNO, $1: record.$1 ?? [] } : null
}

const keyFields = ({ Idx, RelContentID, SKU, SKUKV }: LineKey) => ({
  RelContentID,
  Idx,
  SKU: SKU ?? '',
  SKUKV: SKUKV ?? undefined,
})

export const lineKey = (line: LineKey) => Object.values(keyFields(line)).join('-')

/** `Qty` is the quantity to take off. One of two that are left is another void than one of three, not a second try of it. */
export const voidDish = (line: TableLine, Qty: number) =>
  booking(
    'APP_TableOrderChangeQty',
    { Qty, PaperNO: line.PaperNO, ...keyFields(line) },
    { about: `${lineKey(line)} ${line.Number}` },
  )

/**
 * Saves one half of a new price. With only one of them saved, the dish costs more than before. So a failure is followed by
 * the offer to try again, unless the first half was refused and nothing has changed.
 */
async function savePrice(key: object, UpdateFlag: 'Price' | 'SaleSKUPrice', Price: string | number): Promise<void> {
  const isLast = UpdateFlag === 'SaleSKUPrice'
  try {
    await $frame.postBusiness('PC_TableOrderChangePrice', { UpdateFlag, Price, ...key }, isLast)
  } catch (failure) {
    if (!isLast && !isUnanswered(failure)) throw failure
    logFailure(failure)
    const buttons = [translate('common.cancel'), translate('common.tryAgain')]
    await confirm({ msg: translate('orderCore002.table.priceHalfSaved'), buttons, cancelCb: true })
    await savePrice(key, UpdateFlag, Price)
  }
}

/** The new unit price includes the options, so their surcharge is set to 0 afterwards. */
export async function changeDishPrice(PaperNO: Code, line: LineKey, Price: string) {
  const key = { PaperNO, ...keyFields(line) }
  await savePrice(key, 'Price', Price)
  await savePrice(key, 'SaleSKUPrice', 0)
}

export const changeOrderDiscount = (PaperNO: Code, Discount: string) =>
  $frame.postBusiness('APP_TableOrderChangeOrderPrice', { Discount, PaperNO })

/** `Received` is what goes back to the guests. */
export const cancelTable = (form: Pick<TableOrderRecord, 'PaperNO' | 'Received'> & { TableNO: Code }) =>
  $frame.postBusiness('APP_CancelTable', form)

/** Makes the sale of a table order, or replaces the one that is still unpaid. `OrderTag` 0 means paid. */
export const createOrder = (form: SettlementForm) =>
  booking<{ OrderPaperNO: Code; OrderTag: Code }>('APP_TableAddOrder', form)
