/*
 * Books a sale for which the till names amounts but no service. The handler works the price out
 * from the payments less the tip, builds one line with its servers and hands it to sell. A copy of
 * that line carries the price before the card's discount, which fullPrice derives, because the
 * work is credited on that and not on the reduced price.
 */
import type { QuickOrderForm } from '@/sales/quick/quickOrder'
import { toSell } from '../access'
import { cents, subtract } from '../amounts'
import { findCards } from '../cards/cardCatalogue'
import type { Server } from '../ledger/credits'
import { total } from '../ledger/draft'
import { numberOf, rowsOf } from '../forms'
import { discountsOf } from '../members/debitCards'
import { LINE, type MerchantData } from '../model'
import { answerPost } from '../server'
import { findEmployee } from '../staff/employees'
import { wordsOf } from '../words'
import { paymentsOf, sell } from './posted'

/** What the service costs without the card's discount: its work is credited with that. */
function fullPrice(data: MerchantData, form: QuickOrderForm, SalePrice: number) {
  if (!form.CardID) return SalePrice
  const [{ CardID, CardIdx }] = findCards(data, form)
  const product = data.cardProducts.find((card) => card.CardID === CardID)
  // The half cent below makes up for a price that was rounded down. At 70 per cent, 9.99 costs
  // 6.99; 6.99 / 0.7 is only 9.986, while 6.995 / 0.7 is 9.993 and covers the full price.
  const discount = product ? discountsOf(product, CardIdx).ProjectDiscount : 100
  // The price paid was rounded to cents.
  return ((SalePrice + 0.005) / discount) * 100
}

/** An amount for some service, without saying which. */
answerPost<QuickOrderForm>('APP_V3QuickOrderAdd', toSell, (form, data, caller) => {
  // This till leaves the tip out of the cash.
  const cash = subtract(numberOf(form.Amount), numberOf(form.QRCode))
  const payments = paymentsOf(form, { XianJin: cash, DebitCard: form.ConsumeAmount })
  const SalePrice = subtract(total(payments), numberOf(form.TipAmount))
  const OrigPrice = cents(numberOf(form.ServiceTotal))
  const servers = rowsOf(form, ['ID', 'WorkCommission', 'TipAmount'], 'ServiceEmployee').map(
    ({ ID, WorkCommission, TipAmount }): Server => ({
      EmployeeID: findEmployee(data, ID).EmployeeID,
      WorkCommission: numberOf(WorkCommission),
      TipAmount: numberOf(TipAmount),
    }),
  )
  // The card makes it a cardService only if it really paid something. An OrigPrice of 0 cannot be
  // divided by, so Discount is then 100.
  const line = {
    Type: payments.DebitCard ? LINE.cardService : LINE.service,
    RelContentID: '',
    RelContentName: wordsOf(data)('快速收银', 'Quick sale'),
    OrigPrice,
    SalePrice,
    Discount: OrigPrice ? cents((SalePrice / OrigPrice) * 100) : 100,
    CardID: String(form.CardID ?? ''),
    CardIdx: numberOf(form.CardIdx),
    servers,
  }
  const creditedLines = [{ ...line, SalePrice: fullPrice(data, form, SalePrice) }]
  return { OrderPaperNO: sell(data, caller, form, [line], { payments, anyDate: true, creditedLines }).PaperNO }
})
