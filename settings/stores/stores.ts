import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import type { Session } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { MerchantBrand } from './merchantBrandForm'
import type { StoreDetails, StorePayload } from './storeForm'

export interface StoreRow {
  StoreID: Code
  StoreDesc: string
  Tel?: string
}

export interface MeituanStore {
  StoreDesc: string
  MeiTuanStoreID: string
  MeiTuanAccountId: string
}

export const listStores = () => $frame.getStdQueryData<StoreRow>('APP_V2MStore')
export const loadStore = (StoreID?: Code) => $frame.getDataObjectData<StoreDetails>('APP_V2MStore', { StoreID })
export const modifyStore = (payload: StorePayload) => $frame.postBusiness('APP_V2MStoreModify', payload)

export const loadBrand = () => $frame.getDataObjectData<MerchantBrand>('APP_V2MMerchant')
export const modifyBrand = (brand: MerchantBrand) => $frame.postBusiness('APP_V2MMerchantModify', brand)

const addressFrom = async (url: string, params: object) => (await httpClient<string>({ url, params })).data

/** Returns the address at which the merchant connects the current store to Douyin. */
export const douyinAddress = ({ storeID, sysVersion, merchantNO }: Session) =>
  addressFrom('/douyin/getOAuthUrl', {
    StoreID: storeID,
    solution_key: sysVersion === 'canyin' ? 4 : 1,
    MerchantNO: merchantNO,
  })

/** The same for Meituan, which gets the store's name for the fields that the app has no value for. */
export const meituanAddress = (storeId: Code, { StoreDesc, MeiTuanStoreID, MeiTuanAccountId }: MeituanStore) =>
  addressFrom('/meituan/goToAuth', {
    storeId,
    name: StoreDesc,
    shopId: MeiTuanStoreID,
    accountId: MeiTuanAccountId,
    accountName: StoreDesc,
    address: StoreDesc,
    cityName: StoreDesc,
  })
