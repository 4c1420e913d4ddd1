/*
 * Answers the posting of a single sale. The service and goods rows of the form become order lines,
 * each checked against the prices on offer, and their voucher codes are checked before sell is
 * called. Only then do the vouchers get the number of the new order, which is also the reply.
 */
import type { SingleSaleForm } from '@/sales/counter/singleSale'
import { toSell } from '../access'
import { multiply } from '../amounts'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { LINE, type MerchantData } from '../model'
import { isUnspent } from '../orders/vouchers'
import { answerPost, Refusal, type Caller } from '../server'
import { itemOf, quantityOf, SALE_FIELDS, sell, serversOf, wholeCents, WORK_FIELDS } from './posted'
import { isAtPrice, offeredPrices, requirePrice } from './salePrices'

const LINE_FIELDS = ['ID', 'Qty', 'Total', 'Extracharge', 'Memo', 'OrderIdx'] as const

function linesOf(data: MerchantData, caller: Caller, form: SingleSaleForm): NewLine[] {
  const credits = {
    Service: rowsOf(form, [...WORK_FIELDS, 'SaleCommission', 'SaleCommissionType', 'TipAmount'], 'ServiceEmployee'),
    Goods: rowsOf(form, SALE_FIELDS, 'GoodsEmployee'),
  }
  // The kind stays with each row once both lists are joined. Goods carry no DMCode, so a voucher
  // can only stand in a service line.
  const rows = [
    ...rowsOf(form, [...LINE_FIELDS, 'DMCode'], 'Service').map((row) => ({ ...row, kind: 'Service' as const })),
    ...rowsOf(form, LINE_FIELDS, 'Goods').map((row) => ({ ...row, kind: 'Goods' as const, DMCode: undefined })),
  ]
  // Prices match rows by position, so sorting by Idx has to wait until every line has taken its
  // price.
  const prices = wholeCents(rows.map(({ Total }) => Total))
  return rows
    .map((row, index) => {
      const { kind } = row
      // Price is for one piece and is kept off the line; OrigPrice multiplies it by the quantity,
      // so 2 pieces at 30 give 60.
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
        servers: serversOf(data, credits, kind, row.OrderIdx),
      }
      // Matching one of the offered prices is enough.
      requirePrice(caller, () => offeredPrices(data, caller, form, kind, row).some((price) => isAtPrice(price, line)))
      return line
    })
    .sort((a, b) => a.Idx - b.Idx)
}

/** A voucher pays once, also if it stands in two lines or waits in another parked order. */
function requireUnspent(data: MerchantData, lines: NewLine[]) {
  // Lines without a voucher drop out here, so two of them do not count as a duplicate.
  const codes = lines.flatMap(({ DMCode }) => DMCode ?? [])
  const isSpent = data.vouchers.some((voucher) => codes.includes(voucher.Code) && !isUnspent(data, voucher))
  // A set keeps each code once: the same code in two lines gives 1 < 2 and is refused.
  if (isSpent || new Set(codes).size < codes.length) throw new Refusal('This voucher has been used.')
}

answerPost<SingleSaleForm>('App_V2OSOrderAdd', toSell, (form, data, caller) => {
  const { NonMemberUserName = '', NonMemberMobile = '' } = form
  const posted = linesOf(data, caller, form)
  requireUnspent(data, posted)
  const { PaperNO, lines } = sell(data, caller, form, posted, {
    NonMemberUserName,
    NonMemberMobile,
  })
  for (const voucher of data.vouchers) {
    if (lines.some(({ DMCode }) => DMCode === voucher.Code)) voucher.RelPaperNO = PaperNO
  }
  return { OrderPaperNO: PaperNO }
})
