import { $frame } from '@/core/backend/frame'
import { payMethodsOf, type PayLabels } from '@/core/orders/payCodes'

/** Returns the merchant's own payment methods, or `undefined` if the backend has no clear answer. */
export async function listPayMethods() {
  const { StdQuery: rows } = await $frame.getStdQueryData<PayLabels>('PC_PayDesc')
  return rows.length === 1 ? payMethodsOf(rows[0]!) : undefined
}

/** Whether the merchant has a number at the acquirer of QR payments. */
export async function hasQrPayments() {
  const { LaKaLaMerchantNO } = await $frame.getDataObjectData<{ LaKaLaMerchantNO?: string }>('PC_MerchantInfo')
  return !!LaKaLaMerchantNO
}
