import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** The delivery terms of a store's record. Its other fields are posted back as they came. */
export interface DeliveryTerms {
  /** 1 for a store that ships its orders. */
  Type: Code
  DistributionOrderAmount: Amount
  DistributionKM: Amount
  /** Days from today, 0 to 3. */
  DistributionDay: Code
}

export interface StoredFee {
  /** 1 local delivery, 2 pickup, 4 shipping. */
  FeeType: Code
  FeeDesc?: string | null
  Desc?: string | null
  /** 1 per order, 2 per item. */
  RuleType?: Code | null
  /** The fee applies to orders below this amount. */
  LEAmount?: Amount
  Fee?: Amount
}

export async function loadFees(StoreID?: Code) {
  const [store, { StdQuery: fees }] = await Promise.all([
    $frame.getDataObjectData<Partial<DeliveryTerms>>('APP_V2MStore', { StoreID }),
    $frame.getStdQueryData<StoredFee>('StoreCateringFee', { StoreID }),
  ])
  return { store, fees: Array.isArray(fees) ? fees : [] }
}

export const saveFees = (form: object) => $frame.postBusiness('StoreCateringFeeModify', form)
