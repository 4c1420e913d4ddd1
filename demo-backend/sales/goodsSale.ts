import { hasDailyNumbers } from '@/settings/configuration/configuration'
import { requireStore, toSell } from '../access'
import { cents, subtract, sum } from '../amounts'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { cancelUnpaid } from '../ledger/refunds'
import { undoBy } from '../ledger/undo'
import { LINE, ORDER, type MerchantData, type Order } from '../model'
import { findOrder } from '../orders/counter'
import { collect } from '../payments/acquirer'
import { answerPost, Refusal, type Caller, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { comboPartsOf } from './comboParts'
import { itemOf, quantityOf, requireOnSale, sell, serversOf, wholeCents } from './posted'

const LINE_FIELDS = ['ID', 'Qty', 'Total', 'OrigPrice', 'Extracharge', 'Memo', 'SKU', 'SKUKV', 'OrderIdx']

function linesOf(data: MerchantData, { employee }: Caller, form: Parameters): NewLine[] {
  const Type = settingOf(data, 'SysVersion') === 'canyin' ? LINE.dish : LINE.goods
  const rows = rowsOf(form, LINE_FIELDS, 'Goods')
  const prices = wholeCents(rows.map(({ Total }) => Total))
  return rows.map((row, index) => {
    // Barcode tills send the whole key of the cart's line.
    const { Price: _, ...item } = itemOf(data, 'Goods', String(row.ID).replace(/^goods_/, ''))
    const combo = comboPartsOf(data, form, 'MainOrderIdx', row.OrderIdx)
    const servers = serversOf(data, form, 'Goods', row.OrderIdx)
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
      // The counter of a restaurant credits whoever takes the order.
      servers: servers.length ? servers : [{ EmployeeID: employee.EmployeeID }],
    }
  })
}

/**
 * Records a sale in place of an order that waits for the same customer's phone. The new one may use the goods and the
 * card's money that the other holds. If it is refused, the other goes on waiting.
 */
function sellInsteadOf(data: MerchantData, caller: Caller, UnpaidPaperNO: unknown, record: () => Order) {
  if (!UnpaidPaperNO) return record()
  const unpaid = findOrder(data, UnpaidPaperNO)
  requireStore(caller, unpaid)
  collect(caller.world, data, unpaid)
  if (unpaid.Tag === ORDER.paid) throw new Refusal(`Order ${unpaid.PaperNO} was paid by phone meanwhile.`)
  if (unpaid.Tag === ORDER.cancelled) return record()
  const before = structuredClone(data)
  cancelUnpaid(data, unpaid, undoBy(caller))
  try {
    return record()
  } catch (failure) {
    Object.assign(data, before)
    throw failure
  }
}

answerPost('APP_TradeGoodsOrderAdd_v2', toSell, (form, data, caller) => {
  const lines = linesOf(data, caller, form)
  const listPrice = sum(...lines.map(({ OrigPrice }) => OrigPrice))
  const GoodsDiscount = Math.max(0, subtract(listPrice, ...lines.map(({ SalePrice }) => SalePrice)))
  const record = () =>
    sell(data, caller, form, lines, {
      Memo: form.Memo ?? '',
      GoodsDiscount,
      isNumbered: hasDailyNumbers(settingOf(data, 'SysVersion')), // restaurants call it when the order is ready
    })
  const { PaperNO, Tag } = sellInsteadOf(data, caller, form.UnpaidPaperNO, record)
  return { OrderPaperNO: PaperNO, OrderTag: Tag }
})
