import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import type { Code } from '@/core/values/codes'

/** The aggregator's `Type` among the delivery services. */
const AGGREGATOR = 2

/** The aggregator's codes for what a store sells. */
export const INDUSTRIES = ['tianpin', 'canyin', 'yinpin', 'dangao', 'xianhua', 'shuiguo', 'chaoshi', 'qita'] as const
export type Industry = (typeof INDUSTRIES)[number]

export interface Binding {
  /** Only tells whether there is a token. It is never shown. */
  Token?: string | null
}

/** The account and the shop at the aggregator. */
export interface AggregatorNames {
  merchant_name?: string
  shop_name?: string
}

export async function isStoreBound(StoreID?: Code) {
  const { StdQuery: rows } = await $frame.getStdQueryData<Binding>('PC_Distribution', { StoreID, Type: AGGREGATOR })
  return rows.length === 1 && !!rows[0]?.Token
}

export const loadAggregatorNames = async (StoreID?: Code) =>
  (await httpClient<AggregatorNames | null>({ url: '/myt/getStoreDesc', params: { StoreID } })).data

/** Returns the address of the aggregator's page on which the merchant authorizes the store. */
export const loadAuthorizationAddress = async (StoreID: Code | undefined, category: Industry) =>
  (await httpClient<string>({ url: '/myt/getOAuthUrl', params: { StoreID, category } })).data

export const unbindStore = (StoreID?: Code) => httpClient({ url: '/myt/un_oauth', params: { StoreID } })
