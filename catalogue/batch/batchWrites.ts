import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import { changeGoodsTag, type GoodsRow, type OrderMethodFlags } from '../goods/goods'
import type { SaleTag } from '../products/saleState'

export interface TrackedGoodsRow extends GoodsRow {
  /** 1 if deliveries of the goods get a batch number. */
  BatchManageTag?: Code | null
  /** 1 if they get a production date and an expiry date. */
  ExpireManageTag?: Code | null
  ShelfLifeDays?: Amount
}

/** One list per field. The lists are parallel to the list of ids. */
export type Columns<Field extends string> = Record<Field, number[]>

type Goods = { GoodsID: Code[] }
type Services = { ProjectID: Code[] }

/** A post names its records by id, and carries either one value for all of them or `Columns`. */
export interface BatchForms {
  APP_GoodsCateBatchModify: Goods & { CateNO: Code }
  APP_GoodsSpecBatchModify: Goods & { Spec: Amount; SpecType: string }
  APP_GoodsPriceBatchModify: Goods & Columns<'OrigPrice' | 'Price'>
  APP_GoodsBatchIdx: Goods & Columns<'OrderIdx'>
  APP_GoodsDistributionModify: Goods & Columns<keyof OrderMethodFlags>
  APP_GoodsBatchManageModify: Goods & { BatchManageTag: 0 | 1 }
  APP_GoodsExpireManageModify: Goods & { ExpireManageTag: 0 | 1; ShelfLifeDays: number }
  APP_GoodsBatchDelete: Goods
  APP_ServiceCateBatchModify: Services & { CateNO: Code }
  APP_ServicePriceBatchModify: Services & Columns<'FirstPrice' | 'Price'>
  APP_ServiceBatchIdx: Services & Columns<'OrderIdx'>
  APP_ServiceTagBatchModify: Services & { Tag: SaleTag }
  APP_ServiceBatchDelete: Services
}

const merchant = () => ({ MerchantNO: currentSession().merchantNO ?? '' })

const writer =
  <Name extends keyof BatchForms>(name: Name, { withMerchant = false, showToast = true } = {}) =>
  (form: BatchForms[Name]) =>
    $frame.postBusiness(name, { ...(withMerchant && merchant()), ...form }, showToast)

export const listBatchGoods = (Tag: SaleTag) => $frame.getStdQueryData<GoodsRow>('APP_V2MGoods', { ...merchant(), Tag })

export const listTrackedGoods = (Tag: SaleTag) =>
  $frame.getStdQueryData<TrackedGoodsRow>('APP_GoodsBatchExpireStd', { ...merchant(), Tag })

export const moveGoods = writer('APP_GoodsCateBatchModify')
export const saveGoodsSpec = writer('APP_GoodsSpecBatchModify')
export const saveGoodsPrices = writer('APP_GoodsPriceBatchModify')
export const saveGoodsOrder = writer('APP_GoodsBatchIdx')
export const saveOrderMethods = writer('APP_GoodsDistributionModify', { withMerchant: true })
export const saveBatchTracking = writer('APP_GoodsBatchManageModify', { withMerchant: true })
export const saveExpiryTracking = writer('APP_GoodsExpireManageModify', { withMerchant: true })
export const deleteManyGoods = writer('APP_GoodsBatchDelete', { showToast: false })

/** The backend takes one at a time, and a failure stops the rest. A success toast would unblock taps halfway. */
export async function changeGoodsTags(ids: Code[], Tag: SaleTag) {
  for (const GoodsID of ids) await changeGoodsTag(GoodsID, Tag, false)
}

export const moveServices = writer('APP_ServiceCateBatchModify')
export const saveServicePrices = writer('APP_ServicePriceBatchModify')
export const saveServiceOrder = writer('APP_ServiceBatchIdx')
export const changeServiceTags = writer('APP_ServiceTagBatchModify')
export const deleteServices = writer('APP_ServiceBatchDelete', { showToast: false })
