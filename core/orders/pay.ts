import { httpClient } from '../backend/http'
import { translate } from '../language/language'
import { isChinaMerchant } from '../region/regionRules'
import { $session } from '../backend/session'
import { openTabLayout } from '../ui/windows'

type PaperNO = string | number

/** The acquirer takes its values from the address. */
const ask = <Data = unknown, More = unknown>(operation: string, params: object = {}) =>
  httpClient<Data, More>({ url: `/suixingpay/${operation}`, method: 'POST', params })

/** Payment by QR code, through the backend. */
export const $pay = {
  getQRCode: () => ask('getPayUrl'),

  /** `data.url` is the address that the customer scans. */
  getOrderPayQRCode: (PaperNO: PaperNO) => ask<{ url: string }>('getOrderPayQRCode', { PaperNO }),
  getOrderPay: (PaperNO: PaperNO) => ask<string>('getOrderPay', { PaperNO }),

  /** `paySuccess` tells whether the order is paid: ask again until it is. */
  queryTag: (PaperNO: PaperNO) => ask<unknown, { paySuccess?: boolean }>('queryTag', { PaperNO }),
  queryArrearTag: (PaperNO: PaperNO) => ask<unknown, { paySuccess?: boolean }>('queryArrearTag', { PaperNO }),

  /** Charges the code on the customer's phone. */
  reverseScan: (PaperNO: PaperNO, AuthCode: string) => ask('reverseScan', { PaperNO, AuthCode }),

  orderRefund: (PaperNO: PaperNO) => ask('orderRefund', { PaperNO }),
  orderRefundAmount: (ReturnPaperNO: PaperNO) => ask('orderRefund_amount', { ReturnPaperNO }),

  /** The code that opens a page of the merchant's mini-program, as a picture in base64. */
  getMiniAppQRCode: (page: string, scene: string) =>
    httpClient<string>({ url: '/miniApp/getQRCode', method: 'POST', data: { page, scene } }),

  /** Collects an order's QR share; false, with nothing opened, for merchants outside mainland China. */
  async openReverseScanPage(PaperNO: PaperNO, isPrint?: boolean, printGoods?: number) {
    const { registerCountry } = await $session.getSession()
    if (!isChinaMerchant(registerCountry)) return false
    openTabLayout({
      name: 'order_qrcode_pay_reverseScan',
      title: translate('globalLeftover015.payment.collectPayment'),
      hideNavigationBar: false,
      pageParam: { PaperNO, isPrint, printGoods },
    })
    return true
  },
}
