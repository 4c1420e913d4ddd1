import type { Code } from '@/core/values/codes'
import { readPictures, writePictures } from '@/core/values/percentEscape'
import { ENERGY, energyOf } from './energy'
import type { VehicleForm, VehicleRecord } from './vehicles'

/** A vehicle as the editor holds it: pictures as lists, and choices as numbers. */
export interface VehicleDraft extends Omit<VehicleRecord, 'LicensePic' | 'CarPics'> {
  CarOperation: number
  CarEnergy: number
  LicensePic: string[]
  CarPics: string[]
}

export interface Owner {
  MemberID?: Code
  UserName?: string
  Mobile?: string
}

export const ownerFields = ({ MemberID = '', UserName, Mobile }: Owner) => ({
  MemberID,
  UserName: MemberID ? [UserName, Mobile].filter(Boolean).join(' - ') : '',
})

export const blankVehicle = (owner: Owner): VehicleDraft => ({
  CarID: '',
  ...ownerFields(owner),
  PlateNum: '',
  CarOperation: 1,
  CarEnergy: ENERGY.gasoline,
  LicensePic: [],
  VIN: '',
  ISVIN: 1,
  CarModel: '',
  CarSeries: '',
  BuildDate: '',
  EngineModel: '',
  KW: '',
  Displacement: '',
  Other: '',
  EngineNO: '',
  CarColor: '',
  TrimColor: '',
  KM: 0,
  SignDate: '',
  CompulsoryDate: '',
  AutoInsureDate: '',
  CommercialInsureDate: '',
  Memo: '',
  CarPics: [],
  CarPic: [],
})

export const vehicleDraftOf = (record: VehicleRecord): VehicleDraft => ({
  ...record,
  PlateNum: record.PlateNum ?? '',
  CarOperation: Number(record.CarOperation) || 1,
  CarEnergy: energyOf(record.CarEnergy),
  LicensePic: readPictures(record.LicensePic),
  CarPics: readPictures(record.CarPics),
})

export const vehicleFormOf = (draft: VehicleDraft, UpdateFlag: VehicleForm['UpdateFlag']): VehicleForm => ({
  ...draft,
  LicensePic: writePictures(draft.LicensePic),
  CarPics: writePictures(draft.CarPics),
  UpdateFlag,
})
