/*
 * Turns a confirmed order into the flat form of a counter sale and books it. The sent lines are
 * the common source: they feed the goods and service fields, the columns added here, and the rows
 * that tell who may share a tip. Services and their employees travel as parallel columns, where
 * the same position in each column belongs to the same row, so columns that describe one list must
 * be built from one list.
 */
import { columns, goodsFields, orderTime, sentLines, serviceFields } from '@/checkout/order/orderPayload'
import type { OrderConfirmValue } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import type { TipServiceRow } from '@/checkout/tips/tipRules'
import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import { readAmount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'
import type { SaleCatalogue } from '@/checkout/items/saleItems'

/**
 * Without a member the request still goes out, with `MemberID` undefined.
 */
export const loadSaleCatalogue = (MemberID: Code | undefined) =>
  $frame.getDataObjectData<SaleCatalogue>('App_V2OutsiderSG', { MemberID })

/**
 * The filter runs after the numbering, so a service keeps its `orderIdx` among all sent lines:
 * behind one line of goods it is 2, not 1.
 */
const servicesOf = (order: OrderConfirmValue) => sentLines(order).filter(({ line }) => line.type === 'service')

/** Who may get a part of the tip, and for what. */
export const tipServiceRows = (order: OrderConfirmValue): TipServiceRow[] =>
  servicesOf(order).flatMap(({ orderIdx, cash, credits }) =>
    credits.map(({ EmployeeID, entry }) => ({
      orderIdx,
      employeeId: EmployeeID,
      employeeName: entry.name || EmployeeID,
      amount: cash,
    })),
  )

interface Sale {
  StoreID: Code
  now: Date
  /** The merchant wants to know who walks in. */
  recordsGuest: boolean
}

/** Nothing for somebody who just walks in. */
interface Customer {
  MemberID?: Code
  NonMemberMobile?: string
  NonMemberUserName?: string
}

function customerFields({ MemberID, userinfo }: OrderConfirmValue, recordsGuest: boolean): Customer {
  // A member is identified by the number alone; whatever `userinfo` holds is left out then.
  if (MemberID) return { MemberID }
  // The empty object adds no keys at all to the form when it is spread there.
  return recordsGuest ? { NonMemberMobile: userinfo.mobile, NonMemberUserName: userinfo.username } : {}
}

/** A sale of services and goods, as it is sent. */
export function singleSaleForm(order: OrderConfirmValue, { StoreID, now, recordsGuest }: Sale) {
  const { Sex, MakeOrder_PaperNO = '', OrderDate, TipAmount, pay } = order
  const lines = sentLines(order)
  const services = servicesOf(order)
  return {
    Sex,
    MakeOrder_PaperNO,
    OrderDate: orderTime(OrderDate, now),
    TipAmount: readAmount(TipAmount).toNumber(),
    StoreID,
    ...payFields(pay),
    ...customerFields(order, recordsGuest),
    ...goodsFields(lines),
    ...serviceFields(lines),
    ...columns(services, {
      // The empty text keeps a service without a code from putting `undefined` in its place in the
      // column.
      ServiceDMCode: ({ line }) => line.DMCode ?? '',
      ServiceSaleCommission: ({ own }) => readAmount(own.saleCommission).toNumber(),
      ServiceSaleCommissionType: ({ own }) => own.saleCommissionType ?? '',
    }),
    // Everybody's row tells what the sale of the whole line earns.
    ...columns(
      services.flatMap(({ own, credits }) => credits.map(({ tipAmount }) => ({ own, tipAmount }))),
      {
        ServiceEmployeeTipAmount: ({ tipAmount }) => tipAmount,
        // Read from the line and not from the credit: two employees on a service that earns 10
        // send [10, 10], while the tip beside it is each one's own.
        ServiceEmployeeSaleCommission: ({ own }) => readAmount(own.saleCommission).toNumber(),
        ServiceEmployeeSaleCommissionType: ({ own }) => own.saleCommissionType ?? '',
      },
    ),
  }
}

export type SingleSaleForm = ReturnType<typeof singleSaleForm>

export const singleSaleBooking = (sale: SingleSaleForm) =>
  booking<{ OrderPaperNO: string }>('App_V2OSOrderAdd', sale, { showToast: false })
