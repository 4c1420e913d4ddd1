import type { SaleOrder, VisitRecord } from '@/sales/records/visit'
import { requireStore, rightsOf, worksIn } from '../access'
import { passes } from '../filters'
import { cancelOrder, isRefunded, paymentsLeft } from '../ledger/refunds'
import { undoBy } from '../ledger/undo'
import type { MerchantData, Order } from '../model'
import { collect, collectRepayments } from '../payments/acquirer'
import { answerObject, answerPost, Refusal } from '../server'
import { employeeName } from '../staff/names'
import { daysBetween, today } from '../storeTime'
import { findOrder } from './counter'
import { amountsOf, creditRows, customerOf, lineRow, paySuccessOf, refundSummary } from './rows'

function orderRow(data: MerchantData, order: Order) {
  const { PaperNO, Tag, CreateDate, SignaturePicUrl } = order
  const wallet = paySuccessOf(order)
  return {
    PaperNO,
    Tag,
    StoreDesc: data.stores.find(({ StoreID }) => StoreID === order.StoreID)?.StoreDesc ?? '',
    CreateUserName: employeeName(data, order.EmployeeID),
    CreateDate,
    ...amountsOf(data, order),
    SignaturePicUrl,
    PaySuccessJSON: wallet ? JSON.stringify(wallet) : '',
    RefundJSON: JSON.stringify(refundSummary(data, order)),
    ReturnOrderPower: isRefunded(data, order) ? 0 : 1,
  }
}

/** The log that somebody wrote about a visit. */
function serviceLogOf({ serviceLogs }: MerchantData, { MemberID, ChargeDay }: Order) {
  const log = serviceLogs.find((item) => item.MemberID === MemberID && item.ChargeDay === ChargeDay)
  return {
    IsServiceLog: log ? 1 : 0,
    ServiceLogMemo: log?.Memo ?? '',
    ServiceLogBeforePic: log?.BeforePic ?? '',
    ServiceLogAfterPic: log?.AfterPic ?? '',
  }
}

/** All that a customer bought on a business day. */
answerObject<VisitRecord>(
  'AppV2MemberOrderDtl',
  'staff',
  ({ ChargeDay, MemberID, NonMember }, data, { employee, store }) => {
    const inAllStores = data.orders.filter(
      (order) =>
        order.ChargeDay === ChargeDay && order.MemberID === String(MemberID) && passes(order.NonMember, NonMember),
    )
    if (!inAllStores.length) throw new Refusal('This customer has bought nothing on that day.')
    const orders = inAllStores.filter(({ StoreID }) => worksIn(employee, StoreID))
    const latest = orders.at(-1)
    if (!latest) throw new Refusal('You do not work in this store.')
    const rights = rightsOf(employee)
    return {
      ...customerOf(data, latest, employee),
      ...serviceLogOf(data, latest),
      Days: daysBetween(latest.ChargeDay, today(store)),
      CreateDate: latest.CreateDate,
      ModifyCommission: rights.ModifyCommission,
      ReturnOrderPower: rights.ReturnOrder,
      $1: orders.map((order) => orderRow(data, order)),
      $2: orders.flatMap((order) => order.lines.map((line) => lineRow(data, order, line))),
      $3: orders.flatMap((order) => order.lines.flatMap((line) => creditRows(data, order, line))),
      $4: orders.map((order) => ({ RelPaperNO: order.PaperNO, ...paymentsLeft(data, order), ...data.payDesc })),
    }
  },
)

answerPost<Pick<SaleOrder, 'PaperNO'>>('App_V2MemberOrderReturn', 'ReturnOrder', ({ PaperNO }, data, caller) => {
  const order = findOrder(data, PaperNO)
  requireStore(caller, order)
  collect(caller.world, data, order, { isVoided: true })
  collectRepayments(caller.world, data, order)
  const refund = cancelOrder(data, order, undoBy(caller))
  return refund && { ReturnPaperNO: refund.ReturnPaperNO, Tag: refund.Tag }
})
