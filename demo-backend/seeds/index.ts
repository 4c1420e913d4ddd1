import type { MerchantData } from '../model'
export function seedMerchants(_now: Date) {
  return new Map<string, MerchantData>()
}
