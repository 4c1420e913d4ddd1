import { httpClient, type HttpRequest } from '../backend/http'
import { bookingAt } from '../booking/booking'
import { translate } from '../language/language'
import { isChinaMerchant } from '../region/regionRules'
import { currentSession } from '../backend/session'
import { openTabLayout } from '../ui/windows'

type PaperNO = string | number
type Options = Pick<HttpRequest, 'quiet'>

/** The acquirer takes its values from the address. */
const ask = <Data = unknown, More = unknown>(operation: string, params: object = {}, { quiet }: Options = {}) =>
  httpClient<Data, More>({ url: `/suixingpay/${operation}`, method: 'POST', params, quiet })

/** Payment by QR code, through the backend. */
export const $pay = {
  getQRCode: () => ask('getPayUrl'),

  /** `data.url` is the address that the customer scans. */
  getOrderPayQRCode: (PaperNO: PaperNO) => ask<{ url: string }>('getOrderPayQRCode', { PaperNO }),
  getOrderPay: (PaperNO: PaperNO) => ask<string>('getOrderPay', { PaperNO }),

  /** `paySuccess` tells whether the order is paid: ask again until it is, or until it is cancelled. */
  queryTag: (PaperNO: PaperNO, options?: Options) =>
    ask<unknown, { paySuccess?: boolean; isCancelled?: boolean }>('queryTag', { PaperNO }, options),
  queryArrearTag: (PaperNO: PaperNO, options?: Options) =>
    ask<unknown, { paySuccess?: boolean }>('queryArrearTag', { PaperNO }, options),

  /** Charges the code on the customer's phone. After a lost answer the payment may still arrive, so the callers ask on. */
  reverseScan: (PaperNO: PaperNO, AuthCode: string) =>
    ask('reverseScan', { PaperNO, AuthCode }, { quiet: 'unanswered' }),

  /** These two pay money back, so they only describe the post: send it with `useBooking`. */
  orderRefund: (PaperNO: PaperNO) =>
    bookingAt({ url: '/suixingpay/orderRefund', params: { PaperNO } }, { about: PaperNO }),
  orderRefundAmount: (ReturnPaperNO: PaperNO) =>
    bookingAt({ url: '/suixingpay/orderRefund_amount', params: { ReturnPaperNO } }, { about: ReturnPaperNO }),

  /** The code that opens a page of the merchant's mini-program, as a picture in base64. */
  getMiniAppQRCode: (page: string, scene: string) =>
    httpClient<string>({ url: '/miniApp/getQRCode', method: 'POST', data: { page, scene } }),

  /** Collects an order's QR share. Returns `false` without opening anything for merchants outside mainland China. */
  async openReverseScanPage(PaperNO: PaperNO, isPrint?: boolean, printGoods?: number) {
    const { registerCountry } = currentSession()
    if (!isChinaMerchant(registerCountry)) return false
    openTabLayout({
      name: 'order_qrcode_pay_reverseScan',
      title: translate('globalLeftover015.payment.collectPayment'),
      hideNavigationBar: false,
      pageParam: { PaperNO: String(PaperNO), isPrint, printGoods },
    })
    return true
  },
}
