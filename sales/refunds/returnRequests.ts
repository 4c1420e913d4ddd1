import { $frame } from '@/core/backend/frame'
import { $pay } from '@/core/orders/pay'
import { $session } from '@/core/backend/session'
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
  const { storeID } = await $session.getSession()
  return $frame.getStdQueryData<ReturnRequest>('PC_TradReturnStd', { StoreID: storeID, ...filter })
}

const approve = (name: string) => async (request: ReturnRequest) => {
  const { userID } = await $session.getSession()
  return $frame.postBusiness(name, { ReturnPaperNO: request.ReturnPaperNO, MerchantOperatorID: userID })
}

/** An amount is known by the number of its request, a whole order by its own. */
export const carryOut: Record<ReviewAction, (request: ReturnRequest) => Promise<unknown>> = {
  qr: (request) =>
    isAmountRefund(request) ? $pay.orderRefundAmount(request.ReturnPaperNO) : $pay.orderRefund(request.PaperNO),
  manual: approve('PC_V2OrderReturnCheck'),
  debit: approve('PC_V2OrderReturnDebitCardCheck'),
  reject: (request) =>
    isAmountRefund(request)
      ? $frame.postBusiness('App_V2MemberOrderReturnAmountDel', { ReturnPaperNO: request.ReturnPaperNO })
      : $frame.postBusiness('App_V2MemberOrderReturnDel', { PaperNO: request.PaperNO }),
}
