import { currentSession } from '@/core/backend/session'
import { currencySign } from '@/core/region/merchantBrandRules'
import type { Amount } from '@/core/values/money'
import { priceText } from './priceText'

/**
 * An amount behind the merchant's currency sign, for sentences: $1,234.50. It is isolated, or the sign would change sides in
 * Arabic.
 */
export const moneyText = (amount: Amount) => `\u2066${currencySign(currentSession())}${priceText(amount)}\u2069`
