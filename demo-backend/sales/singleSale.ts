import { toSell } from '../access'
import { multiply } from '../amounts'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { LINE, type MerchantData } from '../model'
import { answerPost, type Caller, type Parameters } from '../server'
import { itemOf, quantityOf, sell, serversOf, wholeCents } from './posted'
import { isAtPrice, offeredPrices, requirePrice } from './salePrices'

const FIELDS = ['ID', 'Qty', 'Total', 'Extracharge', 'Memo', 'OrderIdx', 'DMCode']

function linesOf(data: MerchantData, caller: Caller, form: Parameters): NewLine[] {
  const rows = (['Service', 'Goods'] as const).flatMap((kind) =>
    rowsOf(form, FIELDS, kind).map((row) => ({ row, kind })),
  )
  const prices = wholeCents(rows.map(({ row }) => row.Total))
  return rows
    .map(({ kind, row }, index) => {
      const { Price, ...item } = itemOf(data, kind, row.ID)
      const Number = quantityOf(row.Qty)
      const line = {
        ...item,
        Type: kind === 'Service' ? LINE.service : LINE.goods,
        Idx: numberOf(row.OrderIdx),
        Number,
        OrigPrice: multiply(Price, Number),
        SalePrice: prices[index]!,
        Extracharge: numberOf(row.Extracharge),
        Memo: row.Memo ?? '',
        DMCode: row.DMCode || undefined,
        servers: serversOf(data, form, kind, row.OrderIdx),
      }
      requirePrice(caller, () => offeredPrices(data, form, kind, row).some((price) => isAtPrice(price, line)))
      return line
    })
    .sort((a, b) => a.Idx - b.Idx)
}

answerPost('App_V2OSOrderAdd', toSell, (form, data, caller) => {
  const { NonMemberUserName = '', NonMemberMobile = '' } = form
  const { PaperNO, lines } = sell(data, caller, form, linesOf(data, caller, form), {
    NonMemberUserName,
    NonMemberMobile,
  })
  for (const voucher of data.vouchers) {
    if (lines.some(({ DMCode }) => DMCode === voucher.Code)) voucher.RelPaperNO = PaperNO
  }
  return { OrderPaperNO: PaperNO }
})
