/*
 * Decides at which stage a purchase stands, how its state is labelled, and whether it can be
 * posted. The check starts with the paper and goes on to its lines, ending at the first fault. A
 * fault carries the text to show and, where one line is to blame, that line and its field. Batches
 * are compared in the form in which they are posted, not as they were typed.
 */
import type { Tone } from '@/controls/layout/StatusTag.vue'
import type { TextKey } from '@/core/language/textKeys'
import { isCode } from '@/core/values/codes'
import { canViewCostPrice } from '@/stock/costRight'
import { dateFault } from '@/stock/batches/batchRules'
import { isReceived, isVoided } from '../purchaseRules'
import type { PurchasePaper, PurchaseState } from '../purchases'
import {
  DATE_FIELDS,
  getGoodsKey,
  hasBatchNO,
  hasDates,
  postedBatch,
  type LineField,
  type PurchaseLine,
  type Stage,
} from './purchaseLines'

/**
 * The order of the tests matters. A received paper is recognised first; after that a `Tag` other
 * than 0 closes the paper whatever its status, so Tag 1 with Status 1 is closed. Missing codes
 * count as 0, which makes an empty paper a draft.
 */
export function stageOf(paper: PurchaseState): Stage {
  if (isReceived(paper)) return 'received'
  if (Number(paper.Tag ?? 0) !== 0) return 'closed'
  if (Number(paper.Status ?? 0) === 0) return 'draft'
  return isCode(paper.Status, 1, 2) ? 'receivable' : 'closed'
}

export function stateTag(paper: PurchaseState) {
  const tag = <Key extends TextKey>(text: Key, tone: Tone) => ({ text, tone })
  if (isReceived(paper)) return tag('purchase.stockedIn', 'success')
  if (isVoided(paper)) return tag('purchase.voided', 'theme')
  if (isCode(paper.Status, 2)) return tag('purchase.delivered', 'theme')
  if (isCode(paper.Status, 1)) return tag('purchase.sent', 'theme')
  return Number(paper.Tag) ? tag('purchase.purchaseIn', 'success') : tag('purchase.draft', 'warning')
}

/** What is about to be posted: an order, a receipt that is saved half-way, or a receipt that is booked. */
export type CheckMode = 'draft' | 'receiveSave' | 'receive'

/**
 * The type parameter keeps the exact text key in the result instead of widening it to `TextKey`.
 */
const fault = <Key extends TextKey>(text: Key, line?: PurchaseLine, field?: LineField) => ({ text, line, field })

const datesToCheck = (line: PurchaseLine) => (hasDates(line) ? DATE_FIELDS : [])

/** An unfinished date does no harm on a line of which nothing arrived: it is not posted. */
const wrongDateOf = (line: PurchaseLine) =>
  datesToCheck(line).find((field) =>
    line.ReceiveQty > 0 ? dateFault(line[field]) : dateFault(line[field]) === 'impossible',
  )

/**
 * A missing date is posted as 1900-01-01 or 9999-12-31, so a line with only one date passes. Dates
 * in this form sort correctly as texts, and equal dates are accepted.
 */
function expiresTooEarly(line: PurchaseLine) {
  const { ProduceDate, ExpireDate } = postedBatch(line)
  return ExpireDate < ProduceDate
}

/** Returns the first two lines that have the same key. */
function findTwins(lines: PurchaseLine[], keyOf: (line: PurchaseLine) => string) {
  const seen = new Map<string, PurchaseLine>()
  for (const second of lines) {
    const first = seen.get(keyOf(second))
    if (first) return { first, second }
    seen.set(keyOf(second), second)
  }
}

function lineFault(lines: PurchaseLine[], mode: CheckMode) {
  // An order has no arrivals to check, so its list is empty and the checks on it find nothing.
  const receipt = mode === 'draft' ? [] : lines
  const arrived = receipt.filter(({ ReceiveQty }) => ReceiveQty > 0)

  const unordered = lines.find(({ Qty }) => Qty <= 0)
  if (unordered) return fault('purchase.qtyPositive', unordered, 'Qty')
  const negative = receipt.find(({ ReceiveQty }) => ReceiveQty < 0)
  if (negative) return fault('purchase.receivedNonnegative', negative, 'ReceiveQty')
  // A receipt saved half-way may still lack the expiry date.
  const undated = mode === 'receive' && arrived.find((line) => hasDates(line) && !line.ExpireDate)
  if (undated) return fault('purchase.requireExpiry', undated, 'ExpireDate')
  const misdated = receipt.find(wrongDateOf)
  if (misdated) return fault('purchase.dateEightDigits', misdated, wrongDateOf(misdated))
  const expired = lines.find(expiresTooEarly)
  if (expired) return fault('purchase.expiryAfterProduction', expired, 'ExpireDate')
  // Dates don't tell numbers apart here: two arrived batches without a number clash even if they
  // expire on different days.
  const sameNumber = findTwins(arrived.filter(hasBatchNO), (line) => `${line.GoodsID}|${postedBatch(line).BatchNO}`)
  if (sameNumber) return fault('purchase.duplicateBatch', sameNumber.second, 'BatchNO')
  // This one takes in lines of which nothing arrived and products without batch numbers, and
  // compares the dates too.
  const sameBatch = findTwins(lines, getGoodsKey)
  if (sameBatch) return fault('purchase.duplicateBatchDate', sameBatch.first, 'BatchNO')
}

/** Returns the first reason why the purchase can't be posted, with the field to correct, or `undefined`. */
export function findFault(paper: PurchasePaper, lines: PurchaseLine[], mode: CheckMode) {
  // Only ordering needs the price right. Without it, a purchase can still be received.
  if (mode === 'draft' && !canViewCostPrice(paper)) return fault('purchase.noCostPermission')
  if (!paper.StockNO) return fault('purchase.requireStock')
  if (!paper.SupplierNO) return fault('purchase.requireSupplier')
  if (!lines.length) return fault('purchase.requireGoods')
  return lineFault(lines, mode)
}
