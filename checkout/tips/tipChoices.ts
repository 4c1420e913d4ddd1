import { priceText } from '@/controls/numbers/priceText'
import { $frame } from '@/core/backend/frame'
import { $config } from '@/core/merchant/merchantConfig'
import type { TipChoice } from '@/core/merchant/tipChoices'
import type { Code } from '@/core/values/codes'
import { findOrderTipChoiceConfig } from './tipRules'

/** Saves the merchant's quick tips and returns them as the backend now has them, or `null` if it has none. */
export async function saveTipChoices(MerchantNO: Code, choices: { OrderTipChoise: string }) {
  await $frame.postBusiness('APP_OrderTipChoiseModify', { ...choices, MerchantNO }, false)
  $config.clearConfig()
  const { StdQuery: rows } = await $frame.getStdQueryData<{ Code: string; Value?: string }>('APP_MerchantConfig', {
    MerchantNO,
  })
  return findOrderTipChoiceConfig(rows)
}

export const tipChoiceText = ({ SaleCommission, SaleCommissionType }: TipChoice, currency: string) =>
  priceText(SaleCommission) + (SaleCommissionType === 1 ? currency : '%')
