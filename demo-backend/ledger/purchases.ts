import Decimal from 'decimal.js'
import { requireStore } from '../access'
import { averagePrice, subtract, sum } from '../amounts'
import { isSame } from '../filters'
import { STOCK_MOVE, type MerchantData, type Purchase, type PurchaseLine, type StockLogEntry } from '../model'
import { newPaperNO } from '../numbers'
import { Gone, Refusal } from '../refusal'
import type { Caller, Parameters } from '../server'
import { warehouseOf } from '../stock/warehouses'
import { sameBatch } from './stock'
import { undoBy } from './undo'

function findWarehouse(data: MerchantData, caller: Caller, StockNO: unknown) {
  const warehouse = warehouseOf(data, StockNO)
  requireStore(caller, warehouse)
  return warehouse
}

export function findSupplier({ suppliers }: MerchantData, SupplierNO: unknown) {
  const supplier = suppliers.find((supplier) => isSame(supplier.SupplierNO, SupplierNO))
  if (!supplier) throw new Refusal('This supplier does not exist any more.')
  return supplier
}

/** A purchase of a store in which the caller works. */
export function findPurchase(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const purchase = data.purchases.find((purchase) => isSame(purchase.PaperNO, PaperNO))
  if (!purchase) throw new Gone('This purchase does not exist any more.')
  findWarehouse(data, caller, purchase.StockNO)
  return purchase
}

/** The same, for a change that only a draft allows. The stored state decides, not the one that was posted. */
export function findDraft(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const purchase = findPurchase(data, caller, PaperNO)
  if (purchase.Tag !== 0 || purchase.Status !== 0) throw new Refusal('This purchase is no longer a draft.')
  if (purchase.AIStatus === 1) throw new Refusal('The photos of this purchase are still being read.')
  return purchase
}

export const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text) && !!new Date(text).toJSON()?.startsWith(text)

/** The fields that every editor saves, checked. */
export function postedHeader(data: MerchantData, caller: Caller, form: Parameters) {
  const ChargeDay = String(form.ChargeDay).slice(0, 10)
  if (!isDay(ChargeDay)) throw new Refusal('The purchase date is not valid.')
  return {
    StockNO: findWarehouse(data, caller, form.StockNO).StockNO,
    SupplierNO: findSupplier(data, form.SupplierNO).SupplierNO,
    ChargeDay,
    Memo: String(form.Memo ?? ''),
  }
}

export function newPurchase(data: MerchantData, caller: Caller, given: ReturnType<typeof postedHeader>) {
  const { EmployeeID, CreateDate } = undoBy(caller)
  const purchase: Purchase = {
    PaperNO: newPaperNO(data, CreateDate),
    Tag: 0,
    Status: 0,
    lines: [],
    CreateUser: EmployeeID,
    CreateDate,
    ConfirmUser: '',
    ConfirmDate: '',
    IsPhotoPurchase: 0,
    AIStatus: 0,
    AIImages: '',
    AIResult: '',
    ...given,
  }
  data.purchases.push(purchase)
  return purchase
}

/** Rounded once, so that a product costs the same in one line as in several. */
export const purchaseAmount = (lines: PurchaseLine[]) => sum(...lines.map(({ Qty, Price }) => Decimal.mul(Qty, Price)))

/** One line for each batch. Quantities add up, and so do the amounts. */
export function mergeLines(lines: PurchaseLine[]): PurchaseLine[] {
  const firsts = lines.filter((line) => lines.find((other) => sameBatch(line, other)) === line)
  return firsts.map((first) => {
    const same = lines.filter((line) => sameBatch(line, first))
    return {
      ...first,
      Qty: sum(...same.map(({ Qty }) => Qty)),
      ReceiveQty: sum(...same.map(({ ReceiveQty }) => ReceiveQty)),
      Price: averagePrice(same),
      Memo: [...new Set(same.map(({ Memo }) => Memo).filter(Boolean))].join('; '),
    }
  })
}

/** A received purchase has put exactly its received quantities into stock, at its prices, and any other nothing. */
export function* auditPurchases({ purchases, stockLog }: MerchantData) {
  const moves = stockLog.filter(({ Type }) => Type === STOCK_MOVE.purchase)
  for (const { PaperNO, Tag, lines } of purchases) {
    const own = moves.filter(({ RelPaperNO }) => RelPaperNO === PaperNO)
    const due = Tag === 2 ? lines : []
    const differs = [...own, ...due].some((key) =>
      subtract(
        sum(...due.filter((line) => sameBatch(line, key)).map(({ ReceiveQty }) => ReceiveQty)),
        ...own.filter((move) => sameBatch(move, key)).map(({ Qty }) => Qty),
      ),
    )
    if (differs) yield `Purchase ${PaperNO}: its lines and the stock differ.`
    // Without a price, the goods cost what was first paid for them later.
    const isPaid = ({ Price }: PurchaseLine, { CostPrice }: StockLogEntry) => !Price || Price === CostPrice
    if (own.some((move) => !due.some((line) => sameBatch(line, move) && isPaid(line, move))))
      yield `Purchase ${PaperNO}: its prices and the costs differ.`
  }
}
