/** What customers may leave in the store. */
export interface DepositItem {
  GoodsID: string
  GoodsDesc: string
  SpecType: string
  /** How long it is kept. */
  Day: number
  /** 0 entered by hand, 2 taken from the goods. */
  Type: 0 | 2
  GoodsPic: string
  /** A deleted item stays for the deposits that name it. */
  Deleted?: boolean
}

export const DEPOSIT = { stored: 0, cleared: 1, expired: 2 } as const

export interface Deposit {
  PaperNO: string
  StoreID: string
  MemberID: string
  GoodsID: string
  TotalQtys: number
  /** What is left. */
  Qtys: number
  CreateDate: string
  ExpireDate: string
  /** Above 0 brought, below 0 collected. */
  movements: { Qty: number; EmployeeID: string; CreateDate: string; Memo: string }[]
}

export interface Pet {
  PetNO: string
  MemberID: string
  PetName: string
  /** 1 unknown, 2 male, 3 female. */
  PetSex: number
  /** 1 unknown, 2 neutered, 3 not. */
  Sterilize: number
  SpecieTypeDesc: string
  BirthDate: string
  IDCard: string
  Color: string
  Weight: number
  Height: number
  Pic: string
  Memo: string
  /** 1 unknown, 2 none, 3 done, 4 to 6 first to third dose, 7 rabies, 8 booster. */
  Vaccine: number
  PrevVaccineDate: string
  NextVaccineDate: string
  NextRabiesVaccineDate: string
  /** 1 unknown, 2 not done, 3 done. */
  ExpellingInsects: number
  PrevExpellingInsectsDate: string
  NextInsideExpellingInsectsDate: string
  NextOutExpellingInsectsDate: string
  /** For each due date, the value that the owner was reminded of. A new date falls due again. */
  reminded?: Partial<Record<keyof Pet & `Next${string}`, string>>
}

/** Petrol, diesel, electric, hybrid, range extender. */
export type CarEnergy = 1 | 2 | 3 | 4 | 5

export interface Vehicle {
  CarID: string
  MemberID: string
  PlateNum: string
  /** 1 private, 2 commercial. */
  CarOperation: number
  CarEnergy: CarEnergy
  VIN: string
  CarModel: string
  CarSeries: string
  BuildDate: string
  EngineModel: string
  KW: string
  Displacement: string
  Other: string
  EngineNO: string
  CarColor: string
  TrimColor: string
  KM: number
  SignDate: string
  CompulsoryDate: string
  AutoInsureDate: string
  CommercialInsureDate: string
  Memo: string
  /** Escaped lists of addresses. */
  LicensePic: string
  CarPics: string
}

export const WORK_ORDER = { inProgress: 0, finished: 2, settled: 3, handedOver: 4 } as const

export interface WorkOrder {
  PaperNO: string
  StoreID: string
  CarID: string
  Tag: (typeof WORK_ORDER)[keyof typeof WORK_ORDER]
  KM: number
  CompulsoryDate: string
  AutoInsureDate: string
  CommercialInsureDate: string
  CarEnergy: CarEnergy
  /** Fuel and battery, in per cent. */
  CarOQ: number
  CarEQ: number
  CarPics: string
  Memo: string
  lines: {
    /** 1 part, 2 service. */
    Type: 1 | 2
    RelContentID: string
    RelContentDesc: string
    Price: number
    Qty: number
    handlers: { EmployeeID: string; Commission: number }[]
  }[]
  EmployeeID: string
  CreateDate: string
  /** The sale that its settlement made; empty until then. */
  OrderPaperNO: string
}

export interface AddonsPart {
  depositItems: DepositItem[]
  deposits: Deposit[]
  pets: Pet[]
  vehicles: Vehicle[]
  workOrders: WorkOrder[]
}

export const emptyAddons = (): AddonsPart => ({
  depositItems: [],
  deposits: [],
  pets: [],
  vehicles: [],
  workOrders: [],
})
