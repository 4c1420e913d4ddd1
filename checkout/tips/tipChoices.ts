import { $frame } from '@/core/backend/frame'
import { $config } from '@/core/merchant/merchantConfig'
import type { Code } from '@/core/backend/session'
import { findOrderTipChoiceConfig } from './tipRules'

/** Saves the merchant's quick tips, and answers how the backend has them now; null when it has none. */
export async function saveTipChoices(MerchantNO: Code, choices: { OrderTipChoise: string }) {
  await $frame.postBusiness('APP_OrderTipChoiseModify', { ...choices, MerchantNO }, false)
  $config.clearConfig()
  const { StdQuery: rows } = await $frame.getStdQueryData<{ Code: string; Value?: string }>('APP_MerchantConfig', {
    MerchantNO,
  })
  return findOrderTipChoiceConfig(rows)
}
