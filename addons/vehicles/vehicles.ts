import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { EscapedPictureList } from '@/core/values/percentEscape'

/** When the three insurances end, as "YYYY-MM-DD" or empty. */
export interface Insurances {
  CompulsoryDate: string
  AutoInsureDate: string
  CommercialInsureDate: string
}

export interface VehicleRow extends Insurances {
  CarID: Code
  PlateNum: string
  UserName: string
  Mobile: string
  VIN: string
  CarModel: string
  CarSeries: string
  KM: number | string
  /** One of `ENERGY`. */
  CarEnergy: Code
}

export interface VehicleRecord extends Omit<VehicleRow, 'Mobile'> {
  MemberID: Code
  /** 1 non-commercial, 2 commercial. */
  CarOperation: Code
  ISVIN: number
  BuildDate: string
  EngineModel: string
  KW: string
  Displacement: string
  Other: string
  EngineNO: string
  CarColor: string
  TrimColor: string
  SignDate: string
  Memo: string
  LicensePic: EscapedPictureList
  CarPics: EscapedPictureList
  CarPic?: string[]
  /** 1 while the vehicle is in the shop. */
  InStore?: Code
  /** The number and the sum of its settled work orders. */
  TotalCount?: number
  TotalAmount?: Amount
}

export type VehicleForm = VehicleRecord & { UpdateFlag: 'I' | 'U' }

export const listVehicles = (query: { Keyword: string; MemberID: Code; start: number; length: number }) =>
  $frame.getStdQueryData<VehicleRow>('App_CarListAll', query)

export const loadVehicle = (CarID?: Code) => $frame.getDataObjectData<VehicleRecord>('App_CarInfo', { CarID })

export const modifyVehicle = (form: VehicleForm) => $frame.postBusiness('APP_MemberCarModify', form)
