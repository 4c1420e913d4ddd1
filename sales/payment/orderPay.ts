import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { $pay } from '@/core/orders/pay'
import { isChinaMerchant } from '@/core/region/regionRules'
import { currentSession } from '@/core/backend/session'
import { closeWindow } from '@/core/ui/windows'

/** What is to be collected for an order, or for arrears. */
export interface OrderPay {
  Amount: Amount
  XianJin: Amount
  QRCode: Amount
  /** The number that a customer's payment code is charged for. */
  RelPaperNO: string
  /** 1: the customer may pay in the merchant's mini-program. */
  HasMiniApp: number
}

export const loadOrderPay = (PaperNO: string) => $frame.getDataObjectData<OrderPay>('App_V2OrderPay', { PaperNO })

/** Customers pay by phone in mainland China only: elsewhere the window closes. */
export async function isCollectable() {
  const { registerCountry } = currentSession()
  if (isChinaMerchant(registerCountry)) return true
  await closeWindow()
  return false
}

/** The address that any wallet opens to pay. */
export const fetchPayAddress = async (PaperNO: string) => (await $pay.getOrderPayQRCode(PaperNO)).data.url
export const fetchPayCode = async (PaperNO: string) => (await $pay.getOrderPay(PaperNO)).data

/** A picture that the customer's wallet opens the merchant's mini-program with. */
export async function fetchMiniAppCode(PaperNO: string) {
  await $pay.getOrderPayQRCode(PaperNO)
  return (await $pay.getMiniAppQRCode('pages/index/request-payment', `OrderPaperNO=${PaperNO}`)).data
}
