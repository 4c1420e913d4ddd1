/*
 * Lays out a package sale for one member as a flat form with four groups of parallel columns:
 * goods, employees on goods, services, and employees on services. They all come from a single
 * numbering of the sent lines, and an employee's row points back to its line by `orderIdx` and
 * item. The totals, commissions and payment must be in the order beforehand, as they are only read
 * here.
 */
import { columns, orderTime, sentLines, type SentLine } from '@/checkout/order/orderPayload'
import type { LineType, OrderConfirmValue } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import { readAmount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

interface Sale {
  MemberID: Code
  StoreID: Code
  now: Date
}

/** A package for one member, as it is sent. */
export function quickPackageForm(value: OrderConfirmValue, { MemberID, StoreID, now }: Sale) {
  const lines = sentLines(value)
  // Filtering keeps the numbers given over all lines, so a service after one line of goods is sent
  // with 2.
  const linesOf = (type: LineType) => lines.filter(({ line }) => line.type === type)
  // Takes any row that has `own`, a line or an employee's row made from one. A missing commission
  // counts as 0.
  const earned = ({ own }: SentLine) => readAmount(own.saleCommission).toNumber()
  const typeOf = ({ own }: SentLine) => own.saleCommissionType ?? ''

  return {
    CreateDate: orderTime(value.OrderDate, now),
    ...payFields(value.pay),
    StoreID,
    MemberID,
    ...columns(linesOf('package_goods'), {
      GoodsID: ({ itemID }) => itemID,
      GoodsQty: ({ line }) => readAmount(line.qty).toNumber(),
      GoodsPrice: ({ line }) => readAmount(line.price).toNumber(),
      // What the line comes to, not price times quantity: two at 40 with an extra charge of -5
      // give 75.
      GoodsTotal: ({ cash }) => cash,
      GoodsMemo: ({ line }) => line.memo,
      GoodsOrderIdx: ({ orderIdx }) => orderIdx,
      GoodsSaleCommission: earned,
      GoodsSaleCommissionType: typeOf,
    }),
    ...columns(
      linesOf('package_goods').flatMap(({ credits }) => credits),
      {
        GoodsEmployeeGoodsID: ({ itemID }) => itemID,
        GoodsEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
        GoodsEmployeeID: ({ EmployeeID }) => EmployeeID,
        // The credit's own share: goods that earn 10 with two employees send [5, 5].
        GoodsEmployeeSaleCommission: ({ saleCommission }) => saleCommission,
        GoodsEmployeeSaleCommissionType: ({ saleCommissionType }) => saleCommissionType,
      },
    ),
    ...columns(linesOf('package_service'), {
      ServiceID: ({ itemID }) => itemID,
      ServiceQty: ({ line }) => readAmount(line.qty).toNumber(),
      ServicePrice: ({ line }) => readAmount(line.price).toNumber(),
      ServiceTotal: ({ cash }) => cash,
      ServiceMemo: ({ line }) => line.memo,
      ServiceOrderIdx: ({ orderIdx }) => orderIdx,
      ServiceSaleCommission: earned,
      ServiceSaleCommissionType: typeOf,
      ServiceExtWorkCommission: () => 0,
    }),
    // Everybody's row tells what the whole line earns.
    ...columns(
      linesOf('package_service').flatMap((sent) => sent.credits.map(({ EmployeeID }) => ({ ...sent, EmployeeID }))),
      {
        // These rows are copies of the line with an employee added, so `earned` still finds the
        // line's commission: a service that earns 10 with two employees sends [10, 10].
        ServiceEmployeeID: ({ EmployeeID }) => EmployeeID,
        ServiceEmployeeServiceID: ({ itemID }) => itemID,
        ServiceEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
        ServiceEmployeeSaleCommission: earned,
        ServiceEmployeeSaleCommissionType: typeOf,
      },
    ),
  }
}
export type QuickPackageForm = ReturnType<typeof quickPackageForm>
