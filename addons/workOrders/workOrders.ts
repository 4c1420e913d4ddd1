import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { EscapedPictureList } from '@/core/values/percentEscape'
import type { Insurances } from '../vehicles/vehicles'

export const WORK_STATE = { inProgress: 0, finished: 2, settled: 3, handedOver: 4 } as const

export interface WorkOrderRow {
  PaperNO: string
  PlateNum: string
  UserName: string
  TotalAmount: Amount
  CreateDate: string
  KM: number | string
  Memo: string
}

export interface WorkOrderList {
  $1: WorkOrderRow[] | null
  Tag0Count: number
  Tag2Count: number
  Tag3Count: number
}

export interface WorkOrderHead extends Insurances {
  PaperNO?: string
  /** One of `WORK_STATE`; a new order has none. */
  Tag?: Code
  TagDesc?: string
  CarID?: Code
  PlateNum: string
  VIN: string
  KM: number | string
  Memo: string
  CarEnergy: Code
  /** Fuel and battery level, in per cent. */
  CarOQ: Code
  CarEQ: Code
}

interface StoredItem {
  /** 1 part, 2 service. */
  Type: Code
  RelContentID: Code
}

export interface StoredWorkOrder extends WorkOrderHead {
  CarPics: EscapedPictureList
  $1: Array<StoredItem & { RelContentDesc: string; Price: Amount; Qty: Amount; Total: Amount }> | null
  $2: Array<StoredItem & { EmployeeID: Code; UserName: string }> | null
}

export const listWorkOrders = (query: {
  start: number
  length: number
  Tag: number
  CarID?: Code
  Keywords?: string
}) => $frame.getDataObjectData<WorkOrderList>('App_CarOrderList', query)

export const loadWorkOrder = (PaperNO?: string) =>
  $frame.getDataObjectData<StoredWorkOrder>('App_CarOrder', { PaperNO })

/** A booking, so that a retry after a lost answer makes no second work order. */
export const newWorkOrder = (form: { StoreID: Code }) => booking('APP_CarOrderModify', { ...form, UpdateFlag: 'I' })

export const modifyWorkOrder = (form: { StoreID: Code; PaperNO?: string }, showToast: boolean) =>
  $frame.postBusiness('APP_CarOrderModify', { ...form, UpdateFlag: 'U' }, showToast)

export const deleteWorkOrder = (PaperNO?: string) =>
  $frame.postBusiness('APP_CarOrderModify', { UpdateFlag: 'D', PaperNO })

export const changeWorkState = (PaperNO: string | undefined, Tag: number) =>
  $frame.postBusiness('APP_CarOrderChangeTag', { Tag, PaperNO })

/** Besides these fields, the form has each of the merchant's own payment methods under its code. */
export interface WorkOrderPayment {
  PaperNO?: string
  StoreID: Code
  Amount: number
  XianJin: number
  QRCode: number
}

export const settlement = (form: WorkOrderPayment) => booking('APP_CarOrderSett', form)
