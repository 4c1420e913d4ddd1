/*
 * Turns the product rows of a posted form into purchase lines, or refuses them with a message that
 * names the product where it is known. `readRows` checks products, batches and received quantities
 * for both paths: `orderedLines` then adds quantity and price for a draft, and `deliveredLines`
 * takes them from the order that was sent. Neither changes the purchase it is given, so callers
 * assign the result once all checks have passed. A missing expiry date is checked apart, because
 * lines may be saved without one but not received.
 */
import { averagePrice, cents, sum } from '../amounts'
import { isSame } from '../filters'
import { rowsOf } from '../forms'
import { isDay } from '../ledger/purchases'
import { defaultBatch, sameBatch } from '../ledger/stock'
import type { MerchantData, Purchase, PurchaseLine } from '../model'
import type { GoodsFault } from '../refusal'
import { Refusal, type Caller, type Parameters } from '../server'
import { findGoods } from '../stock/goodsLookup'
import { NO_EXPIRY_DATE } from '../storeTime'
import { seesCosts } from './costs'
import { isBeingCounted, proposedPrice } from './purchaseGoods'

const COLUMNS = ['GoodsID', 'Qty', 'ReceiveQty', 'Price', 'DtlMemo', 'BatchNO', 'ProduceDate', 'ExpireDate']

function goodsOf({ goods }: MerchantData, GoodsID: unknown) {
  const found = goods.find((item) => isSame(item.GoodsID, GoodsID))
  if (!found) throw new Refusal('A product of this purchase does not exist.')
  return found
}

const refusal = (data: MerchantData, { GoodsID }: { GoodsID: string }, fault: GoodsFault) =>
  new Refusal(`${goodsOf(data, GoodsID).GoodsDesc}: ${fault}`)

/**
 * `Number.isFinite` converts nothing, so null, an empty text and even "5" are refused, while 0
 * passes.
 */
const isAmount = (value: unknown) => Number.isFinite(value) && Number(value) >= 0
const linesOf = (lines: PurchaseLine[], GoodsID: string) => lines.filter((line) => line.GoodsID === GoodsID)

/** The posted rows, each with its checked batch and received quantity. */
function readRows(data: MerchantData, form: Parameters) {
  const rows = rowsOf(form, COLUMNS).map((row) => {
    const { GoodsID, BatchManageTag, ExpireManageTag } = goodsOf(data, row.GoodsID)
    // Starts from the default batch and takes posted values only for what the product tracks. Two
    // rows of an untracked product thus end up with the same batch and are refused below as listed
    // twice.
    const batch = defaultBatch(GoodsID)
    if (BatchManageTag) batch.BatchNO = String(row.BatchNO ?? '').trim()
    if (ExpireManageTag) {
      batch.ProduceDate = String(row.ProduceDate || batch.ProduceDate)
      batch.ExpireDate = String(row.ExpireDate || batch.ExpireDate)
    }
    if (!isDay(batch.ProduceDate) || !isDay(batch.ExpireDate) || batch.ExpireDate < batch.ProduceDate) {
      throw refusal(data, batch, 'the production or expiry date is not valid.')
    }
    if (!isAmount(row.ReceiveQty)) throw refusal(data, batch, 'the received quantity is not valid.')
    return { row, arrival: { ...batch, ReceiveQty: cents(row.ReceiveQty) } }
  })
  if (!rows.length) throw new Refusal('A purchase needs at least one product.')
  // `findIndex` gives the first row with the same batch, so a smaller index marks a repeat: with
  // equal batches at 0 and 2, row 2 finds 0.
  const twice = rows.find(({ arrival }, index) => rows.findIndex((other) => sameBatch(other.arrival, arrival)) < index)
  if (twice) throw refusal(data, twice.arrival, 'this batch is listed twice.')
  return rows
}

/** The lines of a draft. A caller who was not shown the prices posts 0, so the stored or proposed ones count. */
export function orderedLines(data: MerchantData, caller: Caller, form: Parameters, StockNO: string, draft?: Purchase) {
  const purchasable = new Set(findGoods(data, '').map(({ GoodsID }) => GoodsID))
  return readRows(data, form).map(({ row, arrival }): PurchaseLine => {
    const { GoodsID } = arrival
    const held = linesOf(draft?.lines ?? [], GoodsID)
    // Moving a draft to another warehouse makes all its products count as new, so the checks for
    // purchasable goods and open stock counts run again for that warehouse.
    const isNew = !held.length || draft?.StockNO !== StockNO
    if (isNew && !purchasable.has(GoodsID)) throw refusal(data, arrival, 'this product cannot be purchased.')
    if (isNew && isBeingCounted(data, StockNO, GoodsID)) throw refusal(data, arrival, 'it is in an open stock count.')
    // The quantity is tested after `cents` as well, so one that becomes 0 there is refused too.
    if (!isAmount(row.Qty) || !cents(row.Qty)) throw refusal(data, arrival, 'the quantity is not valid.')
    // The posted price counts only for a caller who sees costs. Otherwise a product already in the
    // draft keeps the average of its stored lines, and a new one gets the proposed price.
    const price = seesCosts(caller) ? row.Price : held.length ? averagePrice(held) : proposedPrice(data, GoodsID)
    if (!isAmount(price)) throw refusal(data, arrival, 'the price is not valid.')
    return { ...arrival, Qty: cents(row.Qty), Price: Number(price), Memo: String(row.DtlMemo ?? '') }
  })
}

/**
 * The lines of a sent order after a delivery was entered. What was ordered, and its price, stay as they were sent: the
 * first line of a product holds its whole ordered quantity, and further batches hold none.
 */
export function deliveredLines(data: MerchantData, form: Parameters, { lines }: Purchase) {
  const arrivals = readRows(data, form).map(({ arrival }) => arrival)
  const firstOf = (GoodsID: string) => arrivals.find((arrival) => arrival.GoodsID === GoodsID)
  // A product that did not arrive must still be posted, with a received quantity of 0.
  const missing = lines.find(({ GoodsID }) => !firstOf(GoodsID))
  if (missing) throw refusal(data, missing, 'a product cannot be removed from a sent order.')
  return arrivals.map((arrival): PurchaseLine => {
    const ordered = linesOf(lines, arrival.GoodsID)
    if (!ordered[0]) throw refusal(data, arrival, 'this product was not ordered.')
    // Compares the objects themselves, so only the first row of a product matches. Ordered lines
    // of 6 and 4, delivered in two batches, give quantities of 10 and 0, and the ordered sum stays
    // 10.
    const Qty = firstOf(arrival.GoodsID) === arrival ? sum(...ordered.map((line) => line.Qty)) : 0
    return { ...arrival, Qty, Price: averagePrice(ordered), Memo: ordered[0].Memo }
  })
}

/**
 * Only lines with a received quantity need a date, so an ordered product that has not come does
 * not block the receipt of the others.
 */
export function requireExpiryDates(data: MerchantData, lines: PurchaseLine[]) {
  const undated = lines.find(
    (line) => line.ReceiveQty && line.ExpireDate === NO_EXPIRY_DATE && goodsOf(data, line.GoodsID).ExpireManageTag,
  )
  if (undated) throw refusal(data, undated, 'the expiry date is missing.')
}
