import type { CounterOrderForm } from '@/catering/counter/counterOrder'
import type { Code } from '@/core/values/codes'
import type { ScannedGoodsForm } from '@/sales/barcode/scanCart'
import { requireStore, toSell } from '../access'
import { cents, subtract, sum } from '../amounts'
import { tryFirst } from '../copies'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { cancelUnpaid } from '../ledger/refunds'
import { undoBy } from '../ledger/undo'
import { LINE, ORDER, type MerchantData, type Order } from '../model'
import { findOrder } from '../orders/counter'
import { collect } from '../payments/acquirer'
import { answerPost, Refusal, type Caller } from '../server'
import { settingOf } from '../settings/settings'
import { comboPartsOf, PART_FIELDS } from './comboParts'
import { itemOf, postedServers, quantityOf, requireOnSale, SALE_FIELDS, sell, wholeCents } from './posted'

/** The barcode till and the counter of a restaurant post orders of their own shape. Pages add who pays, and how. */
type GoodsSaleForm = (ScannedGoodsForm | CounterOrderForm) & {
  MemberID?: Code
  Consume?: unknown
  UnpaidPaperNO?: string
}

const LINE_FIELDS = ['ID', 'Qty', 'Total', 'OrigPrice', 'Extracharge', 'Memo', 'SKU', 'SKUKV', 'OrderIdx'] as const

function partsIn(form: GoodsSaleForm) {
  if (!('ComboMustGoodsID' in form)) return []
  const fields = [...PART_FIELDS, 'MainOrderIdx'] as const
  return [
    ...rowsOf(form, fields, 'ComboMust'),
    ...rowsOf(form, [...fields, 'GoodsGroupDesc'], 'ComboChoose').map((part) => ({
      ...part,
      GroupDesc: part.GoodsGroupDesc,
    })),
  ]
}

function linesOf(data: MerchantData, { employee }: Caller, form: GoodsSaleForm): NewLine[] {
  const Type = settingOf(data, 'SysVersion') === 'canyin' ? LINE.dish : LINE.goods
  const rows = rowsOf(form, LINE_FIELDS, 'Goods')
  const prices = wholeCents(rows.map(({ Total }) => Total))
  const parts = partsIn(form)
  // The counter of a restaurant credits whoever takes the order.
  const credits = 'GoodsEmployeeID' in form ? rowsOf(form, SALE_FIELDS, 'GoodsEmployee') : []
  return rows.map((row, index) => {
    // Barcode tills send the whole key of the cart's line.
    const { Price: _, ...item } = itemOf(data, 'Goods', String(row.ID).replace(/^goods_/, ''))
    const ownParts = parts.filter((part) => isSame(part.MainOrderIdx, row.OrderIdx))
    const combo = comboPartsOf(data, ownParts)
    const servers = postedServers(data, credits, row.OrderIdx)
    if (Type === LINE.dish) requireOnSale(data, [item, ...combo])
    return {
      ...item,
      Type,
      Number: quantityOf(row.Qty),
      SalePrice: prices[index]!,
      OrigPrice: cents(numberOf(row.OrigPrice)),
      Extracharge: numberOf(row.Extracharge),
      Memo: row.Memo ?? '',
      SKU: String(row.SKU ?? ''),
      SKUKV: String(row.SKUKV ?? ''),
      ...(combo.length && { combo }),
      servers: servers.length ? servers : [{ EmployeeID: employee.EmployeeID }],
    }
  })
}

/**
 * Records a sale in place of an order that waits for the same customer's phone. The new one may use the goods and the
 * card's money that the other holds. If it is refused, the other goes on waiting.
 */
function sellInsteadOf(
  data: MerchantData,
  caller: Caller,
  UnpaidPaperNO: unknown,
  record: (data: MerchantData) => Order,
) {
  if (!UnpaidPaperNO) return record(data)
  const unpaid = findOrder(data, UnpaidPaperNO)
  requireStore(caller, unpaid)
  collect(caller.world, data, unpaid)
  if (unpaid.Tag === ORDER.paid) throw new Refusal(`Order ${unpaid.PaperNO} was paid by phone meanwhile.`)
  if (unpaid.Tag === ORDER.cancelled) return record(data)
  return tryFirst(data, (books) => {
    cancelUnpaid(books, findOrder(books, UnpaidPaperNO), undoBy(caller))
    return record(books)
  })
}

answerPost<GoodsSaleForm>('APP_TradeGoodsOrderAdd_v2', toSell, (form, data, caller) => {
  const lines = linesOf(data, caller, form)
  const listPrice = sum(...lines.map(({ OrigPrice }) => OrigPrice))
  const GoodsDiscount = Math.max(0, subtract(listPrice, ...lines.map(({ SalePrice }) => SalePrice)))
  const order = sellInsteadOf(data, caller, form.UnpaidPaperNO, (books) =>
    sell(books, caller, form, lines, { Memo: form.Memo ?? '', GoodsDiscount }),
  )
  return { OrderPaperNO: order.PaperNO, OrderTag: order.Tag }
})
