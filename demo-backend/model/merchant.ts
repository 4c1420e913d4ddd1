import type { Right } from '@/core/merchant/roles'

export type { Right }

/** Flags go over the wire as numbers. */
export type Flag = 0 | 1

/** The trades: beauty, car care, restaurant, clothing, retail, pets, training. */
export type Trade = 'mei' | 'qmei' | 'canyin' | 'fuzhuang' | 'lingshou' | 'pet' | 'jiaopei'

export interface Merchant {
  MerchantNO: string
  MerchantDesc: string
  LogoUrl: string
  Mobile: string
  Mail: string
  CurrencySymbol: string
  CurrencyCode: string
  /** The country of registration; "CN" switches on what exists in mainland China only. */
  RegisterCountry: string
  CreateDate: string
  /** Empty: no payment by QR code. */
  LaKaLaMerchantNO: string
}

export interface Store {
  StoreID: string
  StoreDesc: string
  StoreAddress: string
  Tel: string
  StorePic: string
  /** 0 a store with a counter, 1 one that sends parcels. */
  Type: number
  /** 1: the reservation board is open. */
  IsReserve: Flag
  ReserveBegTime: string
  ReserveEndTime: string
  TimeZoneIana: string
  TimeZoneMssql: string
  DayCutoff: string
  DateFormat: string
  TimeFormat: string
  DistributionOrderAmount: number
  DistributionKM: number
  DistributionDay: number
  /** The store on the voucher platforms. Absent until the merchant has connected it. */
  DouYinStoreID?: string
  DouYinStoreDesc?: string
  MeiTuanStoreID?: string
  MeiTuanAccountId?: string
}

/** Charged on top of an order: 1 delivery, 2 pick-up, 4 express. */
export interface FeeRule {
  StoreID: string
  FeeType: 1 | 2 | 4
  FeeDesc: string
  Fee: number
  /** 1 per order, 2 per item. */
  RuleType: 1 | 2
  LEAmount: number
}

export const ROLE = { owner: 1, manager: 2, technician: 3, frontDesk: 6 } as const

/** What an employee may do, with the value that allows it; 0 refuses. */
export const ALL_RIGHTS = {
  ViewMobile: 2,
  Track: 2,
  IsSysMan: 1,
  ModifyTimesContentService: 1,
  ModifyTimesContentGoods: 1,
  ModifyDebitCardGiveService: 1,
  ModifyDebitCardGiveGoods: 1,
  ModifyDebitCardAmount: 1,
  IsViewAllOrder: 1,
  ViewAllArrear: 1,
  ModifyCommission: 1,
  ReturnOrder: 1,
  ModifyMemberGrade: 1,
  ModifyMemberBirth: 1,
  ModifyGoodsServiceDebitTimesPrice: 1,
  ModifyOrderDate: 1,
  MemberConsume: 1,
  OutsiderConsume: 1,
  ViewCostPrice: 1,
  ViewStockAmount: 1,
  ModifyMemberInfo: 1,
  ViewAllMember: 1,
} satisfies Rights
export type Rights = Record<Right, number>

export interface Employee extends Rights {
  EmployeeID: string
  MerchantNO: string
  UserName: string
  NickName: string
  /** The accounts that the employee signs in with; one of them may be empty. */
  Mobile: string
  Mail: string
  /** Never sent. */
  PasswordHash: string
  RoleID: number
  /** The home store. */
  StoreID: string
  /** The stores in which the employee may work. */
  StoreIDS: string[]
  /** 0 active, 2 former. */
  Tag: number
  WorkStation1: Flag
  WorkStation2: Flag
  WorkStation3: Flag
  HeadimgUrl: string
  SaleBonusNO: string
  WorkBonusNO: string
  ItemBonusNO: string
  StoreBonusNO: string
  /** 1: takes appointments. */
  IsReserve: Flag
  ReserveCount: number
  InfoUrl: string
  Memo: string
  CreateDate: string
  /** When the employee asked for the account to be cancelled; empty if never. */
  CancelDate: string
  /** The employee's own settings of the app, as JSON text. */
  AppConfig: string
}

export interface CommissionPlan {
  BonusNO: string
  BonusDesc: string
  /** 1 sales, 2 and 5 service, 3 per item, 4 store. */
  Type: 1 | 2 | 3 | 4 | 5
  RuleTypeDesc: string
  /** Lowest first. The highest step that a month reaches pays for all of it: per cent, or for type 3 so much a service. */
  steps: Array<{ from: number; rate: number }>
}

/** The shift number that stands for a day off. */
export const REST = '-1'

export interface Shift {
  ScheduleNO: string
  ScheduleDesc: string
  segments: { BegTime: string; EndTime: string }[]
  /** A deleted shift is no longer offered, but the days that have it keep its name. */
  isDeleted?: boolean
}

export interface ShiftAssignment {
  StoreID: string
  EmployeeID: string
  ChargeDay: string
  ScheduleNO: string
}

export interface Printer {
  PrintDeviceNO: string
  StoreID: string
  PrintDeviceDesc: string
  PrintDeviceSN: string
  PrintDeviceKey: string
  PrintDeviceBrand: number
  /** 1 receipt, 2 kitchen, 3 label. */
  PrintType: 1 | 2 | 3
  /** 1 is 58 mm, 2 is 80 mm. */
  PaperSize: 1 | 2
  PlayMoney: Flag
  PrintTableGoods: Flag
  PrintQty: number
  /** The label template; empty for the other kinds. */
  PrintTemplateNO: string
}

export interface GoodsPrinter {
  StoreID: string
  GoodsID: string
  PrintDeviceNO: string
  LabelPrintDeviceNO: string
}

/** Names the printer as it was then, so that the entry still makes sense after the printer has changed or gone. */
export interface PrintLogEntry extends Pick<
  Printer,
  'StoreID' | 'PrintDeviceNO' | 'PrintDeviceDesc' | 'PrintDeviceSN' | 'PrintDeviceBrand'
> {
  LogID: string
  /** The order whose receipt it is. */
  PaperNO?: string
  PrintTypeDesc: string
  Outcome: 'printed' | 'failed'
  Message: string
  PrintData: string
  CreateDate: string
}

export const HOME_PAGE = { default: 0, ordinary: 1, generating: 100 } as const

export interface HomePage {
  PageNO: string
  /** 0 the default page, 100 being generated, else an ordinary one. */
  Tag: number
  ScreenUrl: string
  CreateDate: string
  Approval: Flag
}

export interface HomePageTemplate {
  TemplateNO: string
  TemplateDesc: string
  CateNO: string
  ScreenUrl: string
  CreateDate: string
}

export const SMS_TEMPLATE = { approved: 0, inReview: 1, rejected: 2 } as const

export interface SmsTemplate {
  TemplateID: string
  TemplateName: string
  Content: string
  /** 0 approved, 1 in review, 2 rejected. */
  Tag: number
  Message: string
  CreateDate: string
}

export const SMS_TASK = { draft: 0, sent: 1, failed: 2, waiting: 3 } as const

export interface SmsTask {
  PaperNO: string
  TemplateID: string
  /** Copied from the template, which may be deleted later. */
  TemplateName: string
  Content: string
  Tag: number
  Mobile: string[]
  CreateDate: string
}

export interface SmsLogEntry {
  Mobile: string
  CreateDate: string
  Content: string
  SmsSize: number
}

export type PayDesc = `PayDesc${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8}`

export interface MerchantPart {
  merchant: Merchant
  stores: Store[]
  feeRules: FeeRule[]
  /** The stores that are connected to the delivery aggregator. The token never leaves the backend. */
  deliveryBindings: { StoreID: string; category: string; Token: string }[]
  /** The mailbox of the daily backup, empty while that is off. The code never leaves the backend. */
  backup: { ExportMail: string; ExportMailCode: string }
  employees: Employee[]
  /** All settings by `Code`, as texts; one that is absent has its default. */
  settings: Record<string, string>
  /** The steps of the first set-up that are done. */
  setUpSteps: string[]
  /** What the merchant's own ways of payment are called; empty: not offered. */
  payDesc: Record<PayDesc, string>
  commissionPlans: CommissionPlan[]
  shifts: Shift[]
  shiftAssignments: ShiftAssignment[]
  printers: Printer[]
  goodsPrinters: GoodsPrinter[]
  /** `TemplateJSON` by kind: "2" receipt, "3-" and the store a kitchen ticket. */
  printTemplates: Record<string, string>
  labelTemplates: { TemplateNO: string; TemplateDesc: string }[]
  printLog: PrintLogEntry[]
  homePages: HomePage[]
  homePageTemplateCates: { CateNO: string; CateDesc: string; PCateNO: string; SysVersion: string }[]
  homePageTemplates: HomePageTemplate[]
  smsTemplates: SmsTemplate[]
  smsTasks: SmsTask[]
  smsLog: SmsLogEntry[]
  smsTopUps: { PaperNO: string; Count: number; isPaid: boolean }[]
  /** Messages left. */
  smsBalance: number
}

export const emptyMerchant = (merchant: Merchant): MerchantPart => ({
  merchant,
  stores: [],
  feeRules: [],
  deliveryBindings: [],
  backup: { ExportMail: '', ExportMailCode: '' },
  employees: [],
  settings: {},
  setUpSteps: [],
  payDesc: {
    PayDesc1: '',
    PayDesc2: '',
    PayDesc3: '',
    PayDesc4: '',
    PayDesc5: '',
    PayDesc6: '',
    PayDesc7: '',
    PayDesc8: '',
  },
  commissionPlans: [],
  shifts: [],
  shiftAssignments: [],
  printers: [],
  goodsPrinters: [],
  printTemplates: {},
  labelTemplates: [],
  printLog: [],
  homePages: [],
  homePageTemplateCates: [],
  homePageTemplates: [],
  smsTemplates: [],
  smsTasks: [],
  smsLog: [],
  smsTopUps: [],
  smsBalance: 0,
})
