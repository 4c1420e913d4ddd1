import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { SaleTag } from '../products/saleState'

/** Whether the goods can be ordered in each of the five ways: 1 or 0. */
export type OrderMethodFlags = Record<`DistributionType${1 | 2 | 3 | 4 | 5}`, Code>

/** A row of the goods list. */
export interface GoodsRow extends Partial<OrderMethodFlags> {
  GoodsID: Code
  GoodsDesc: string
  /** The merchant's own code. */
  GoodsNO?: string | null
  Barcode?: string | null
  CateNO: Code
  CateDesc: string
  OrigPrice: Amount
  Price: Amount
  Url0?: string | null
  /** How much of the unit one piece holds. */
  Spec?: Code | null
  /** The unit. A single record calls it `SpecDesc`. */
  SpecType?: string | null
  OrderIdx?: Amount
}

/** The printers of one store that print the goods. Either number may be empty. */
export interface PrinterLink {
  StoreID: Code
  /** The kitchen printer. */
  PrintDeviceNO?: Code | null
  LabelPrintDeviceNO?: Code | null
}

export interface GoodsRecord extends Omit<GoodsRow, 'SpecType'> {
  SpecDesc?: string | null
  SaleCommission: Amount
  SaleCommissionType: Code
  /** 1 if the goods count in the average order value. */
  CalcATV: Code
  SaleTag: Code
  /** The linked option templates, as an encoded list. */
  SaleSkuAttrTemplateNO?: string | null
  $1?: PrinterLink[]
}

/** What both editors post. The backend keeps the fields that a post leaves out. */
export interface GoodsForm {
  UpdateFlag: 'I' | 'U'
  GoodsID?: Code
  GoodsDesc: string
  GoodsNO: string
  Barcode: string
  CateNO?: Code
  OrigPrice: Amount
  Price: Amount
  Url0: string
  SaleCommissionType: Code
  SaleCommission: Amount
  CalcATV: Code
  SpecType: string
  Spec: string
}

/** Pairs of parallel lists. A `null` number removes that store's printer. */
export interface PrinterForm {
  Kitchen_PD_StoreID: Code[]
  Kitchen_PD_NO: Array<Code | null>
  Label_PD_StoreID: Code[]
  Label_PD_NO: Array<Code | null>
}

export interface Printer {
  StoreID: Code
  StoreDesc: string
  PrintDeviceNO: Code
  PrintDeviceDesc: string
  PrintDeviceSN: string
}

export const listGoods = (Tag: SaleTag) => $frame.getStdQueryData<GoodsRow>('APP_V2MGoods', { Tag })

export const loadGoods = (GoodsID?: Code) => $frame.getDataObjectData<GoodsRecord>('APP_V2MGoods', { GoodsID })

/** Returns what was posted, with the id that new goods have been given. */
export async function saveGoods<Form extends GoodsForm>(form: Form) {
  const { data } = await $frame.postBusiness<{ nGoodsID?: Code } | null>('APP_V2MGoodsModify', form)
  return { ...form, GoodsID: data?.nGoodsID ?? form.GoodsID }
}

export const changeGoodsTag = (GoodsID: Code | undefined, Tag: SaleTag, showToast = true) =>
  $frame.postBusiness('APP_V2MGoodsModify', { UpdateFlag: 'ChangeTag', GoodsID, Tag }, showToast)

export const deleteGoods = (GoodsID?: Code) => $frame.postBusiness('MerchantGoodsDel', { GoodsID })

export const saveGoodsPictures = (pictures: Array<{ GoodsID: Code; Url: string }>) =>
  $frame.postBusiness('PC_InitGoodsImg', {
    GoodsID: pictures.map(({ GoodsID }) => GoodsID),
    Url: pictures.map(({ Url }) => Url),
  })

/** The printers of all stores. */
export const listKitchenPrinters = () => $frame.getStdQueryData<Printer>('PC_PrintDeviceType2Std')
export const listLabelPrinters = () => $frame.getStdQueryData<Printer>('PC_PrintDeviceType3Std')
