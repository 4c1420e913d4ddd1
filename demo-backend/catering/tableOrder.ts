import type { SettlementForm } from '@/catering/tableOrder/settlement'
import type { TableOrderRecord } from '@/catering/tableOrder/tableOrders'
import { toSell } from '../access'
import { cents, subtract, sum } from '../amounts'
import { isSame } from '../filters'
import { numberOf } from '../forms'
import { total } from '../ledger/draft'
import { amountOf, settleTable, totalsOf } from '../ledger/tables'
import { billOf, receivedAt } from '../ledger/tableState'
import { undoBy } from '../ledger/undo'
import { findMember } from '../members/members'
import type { MerchantData, TableOrder } from '../model'
import { comboRows } from '../orders/rows'
import { paymentsOf, quantityOf } from '../sales/posted'
import { termsOf } from '../sales/saleCatalogue'
import { answerObject, answerPost, Refusal, type Parameters } from '../server'
import { findOpenOrder, findTable, isOpen, outOfDate, requireReceived, withdrawBill } from './openOrders'

const linesOf = ({ goods }: MerchantData, { PaperNO, rounds }: TableOrder) =>
  rounds.flatMap(({ Idx, dishes }) =>
    dishes.map((dish) => {
      const { RelContentName, PrintQty: _, combo, ...fields } = dish
      return {
        ...fields,
        Idx,
        PaperNO,
        RelContentDesc: RelContentName,
        SpecType: goods.find(({ GoodsID }) => GoodsID === dish.RelContentID)?.SpecType ?? '',
        Amount: amountOf(dish),
        ComboMustGoodsJSON: JSON.stringify(comboRows(combo, false)),
        ComboChooseGoodsJSON: JSON.stringify(comboRows(combo, true)),
      }
    }),
  )

// A table without an open order gives an empty record.
answerObject<Partial<TableOrderRecord>>('APP_TradeTableOrder', 'staff', ({ TableNO }, data, caller) => {
  const { PaperNO, TableDesc } = findTable(data, caller, TableNO)
  const tableOrder = data.tableOrders.findLast((item) => item.PaperNO === PaperNO)
  if (!tableOrder || !isOpen(tableOrder)) return {}
  const { due: _, ...totals } = totalsOf(tableOrder)
  const { DefaultPayType, OrderTipEnabled, OrderTipChoise } = termsOf(data, caller.employee)
  const { Discount } = tableOrder
  const bill = billOf(data, tableOrder)
  const waiting = bill && {
    OrderPaperNO: bill.PaperNO,
    MemberID: bill.NonMember ? '' : bill.MemberID,
    ConsumeAmount: bill.payments.DebitCard ?? 0,
  }
  const $1 = linesOf(data, tableOrder)
  const terms = { DefaultPayType, OrderTipEnabled, OrderTipChoise }
  const Received = receivedAt(data, tableOrder)
  return { PaperNO, TableDesc, ...totals, Discount, Received, ...data.payDesc, ...terms, ...waiting, $1 }
})

/** Two combos of one round differ only by `SKUKV`. */
function findDish({ rounds }: TableOrder, { Idx, RelContentID, SKU, SKUKV }: Parameters) {
  const round = rounds.find((item) => isSame(item.Idx, Idx))
  const dish = round?.dishes.find(
    (item) =>
      isSame(item.RelContentID, RelContentID) &&
      isSame(item.SKU, SKU) &&
      (SKUKV === undefined || isSame(item.SKUKV, SKUKV)),
  )
  if (!round || !dish) throw new Refusal('This dish is no longer on the order.')
  return { round, dish }
}

function amountUpTo(most: number, sent: unknown) {
  const amount = Number(sent)
  if (!(amount >= 0 && amount <= most)) throw new Refusal(`The amount must be between 0 and ${most}.`)
  return cents(amount)
}

// `Qty` is the quantity taken off, not the one that remains.
answerPost('APP_TableOrderChangeQty', 'staff', (form, data, caller) => {
  const tableOrder = findOpenOrder(data, caller, form.PaperNO)
  const { round, dish } = findDish(tableOrder, form)
  const Qty = quantityOf(form.Qty)
  if (Qty > dish.Number) throw new Refusal(`The order has only ${dish.Number} of this dish left.`)
  withdrawBill(data, caller, tableOrder)
  round.voided = [...(round.voided ?? []), { ...dish, Number: Qty }]
  dish.Number = subtract(dish.Number, Qty)
  round.dishes = round.dishes.filter(({ Number }) => Number > 0)
})

answerPost('PC_TableOrderChangePrice', 'staff', (form, data, caller) => {
  const field: unknown = form.UpdateFlag
  if (field !== 'Price' && field !== 'SaleSKUPrice') throw new Refusal('This price is not known.')
  const tableOrder = findOpenOrder(data, caller, form.PaperNO)
  const { dish } = findDish(tableOrder, form)
  const most = Math.max(sum(dish.Price, dish.SaleSKUPrice), sum(dish.OrigPrice, dish.SaleSKUPrice_orig))
  const price = amountUpTo(most, form.Price)
  withdrawBill(data, caller, tableOrder)
  dish[field] = price
})

answerPost('APP_TableOrderChangeOrderPrice', 'staff', (form, data, caller) => {
  const tableOrder = findOpenOrder(data, caller, form.PaperNO)
  const Discount = amountUpTo(totalsOf(tableOrder).Amount, form.Discount)
  withdrawBill(data, caller, tableOrder)
  tableOrder.Discount = Discount
})

answerPost<SettlementForm>('APP_TableAddOrder', toSell, (form, data, caller) => {
  const tableOrder = findOpenOrder(data, caller, form.PaperNO)
  const { Amount, due } = totalsOf(tableOrder)
  const payments = paymentsOf(form, { DebitCard: form.ConsumeAmount })
  const TipAmount = cents(numberOf(form.TipAmount))
  if (cents(numberOf(form.OrderAmount)) !== Amount || subtract(total(payments), TipAmount) !== due) {
    throw outOfDate(data, tableOrder)
  }
  requireReceived(data, tableOrder, form.Received)
  const MemberID = form.MemberID ? findMember(data, form.MemberID).MemberID : ''
  const { PaperNO, Tag } = settleTable(data, tableOrder, { ...undoBy(caller), MemberID, payments, TipAmount })
  tableOrder.MemberID = MemberID || tableOrder.MemberID
  return { OrderPaperNO: PaperNO, OrderTag: Tag }
})
