import type { MerchantData } from './model'

/** For texts that the backend makes itself: Chinese for merchants in mainland China, English abroad. */
export const wordsOf =
  ({ merchant }: MerchantData) =>
  (chinese: string, english: string) =>
    merchant.RegisterCountry === 'CN' ? chinese : english
