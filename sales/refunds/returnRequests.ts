import { $frame } from '@/core/backend/frame'
import { booking, type Booking } from '@/core/booking/booking'
import { $pay } from '@/core/orders/pay'
import { currentSession } from '@/core/backend/session'
import { isAmountRefund, type ReturnRequest, type ReviewAction } from './returnReviewRules'

export interface RequestFilter {
  /** A part of the customer's name. */
  UserName: string
  /** "YYYY-MM-DD" */
  BegDate: string
  EndDate: string
  /** The state of the requests, -1 for all. */
  Tag: number
}

export async function listReturnRequests(filter: RequestFilter & { start: number; length: number }) {
  const { storeID } = currentSession()
  return $frame.getStdQueryData<ReturnRequest>('PC_TradReturnStd', { StoreID: storeID, ...filter })
}

/** The list itself tells that an action has succeeded. */
const quiet = (about: string) => ({ about, showToast: false })

const approve =
  (name: string, share: object = {}) =>
  async ({ ReturnPaperNO }: ReturnRequest) => {
    const { userID } = currentSession()
    // Two shares of a request can have one operation, and are still two bookings.
    const about = [ReturnPaperNO, ...Object.keys(share)].join(' ')
    return booking(name, { ReturnPaperNO, MerchantOperatorID: userID, ...share }, quiet(about))
  }

/** An amount is known by the number of its request, a whole order by its own. */
export const reviewBookings: Record<ReviewAction, (request: ReturnRequest) => Booking | Promise<Booking>> = {
  qr: (request) =>
    isAmountRefund(request) ? $pay.orderRefundAmount(request.ReturnPaperNO) : $pay.orderRefund(request.PaperNO),
  cash: approve('PC_V2OrderReturnCheck', { QRCodeInCash: 1 }),
  manual: approve('PC_V2OrderReturnCheck'),
  debit: approve('PC_V2OrderReturnDebitCardCheck'),
  reject(request) {
    const { PaperNO, ReturnPaperNO } = request
    return isAmountRefund(request)
      ? booking('App_V2MemberOrderReturnAmountDel', { ReturnPaperNO }, quiet(ReturnPaperNO))
      : booking('App_V2MemberOrderReturnDel', { PaperNO }, quiet(ReturnPaperNO))
  },
}
