import type { OwnPayCode } from '@/checkout/order/orderValue'
import type { MemberRecord as ListedMember } from '@/controls/members/members'
import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** All that the backend keeps about a member. Days are "YYYY-MM-DD". */
export interface MemberRecord extends ListedMember {
  /** The name by which the member likes to be addressed. */
  NickName: string
  Mail: string
  BirthDay: string
  /** The days until the next birthday: 0 on the day itself. */
  NextBirthDay?: number
  HeadimgUrl: string
  /** 2: follows the merchant's official account. */
  Subscribe: Code
  /** The day on which the member joined. */
  ChargeDay: string
  StoreID: Code
  StoreDesc: string
  /** The employee who looks after the member. */
  EmployeeID: Code
  EmpUserName: string
  GradeNO: Code
  GradeDesc: string
  GradeBegDate: string
  GradeEndDate: string
  Points: Amount
  Memo: string
  /** The member's document number; empty until `MemberPaperGen` has given one. */
  PaperNO: string
  CardsUsableTotal: Code
  /** A package's `PaperNO` and `CardID`, joined by "_". */
  LastTimesID: string
  /** A prepaid card's `CardID` and `CardIdx`, joined by "_". */
  LastDebitCardID: string
}

/** What the signed-in employee may do with a member. */
export interface MemberRights {
  /** 2: may see, copy and call the full number. */
  ViewMobile: Code
  /** 1: may edit the profile and the birthday. */
  ModifyMemberInfo: Code
  /** 1: may edit the grade. */
  ModifyMemberGrade: Code
  /** 1: may sell to the member. */
  MemberConsume: Code
}

export type Grade = Pick<MemberRecord, 'GradeNO' | 'GradeDesc'>
export type MemberGrade = Pick<MemberRecord, 'GradeNO' | 'GradeBegDate' | 'GradeEndDate'>

/** 1 shows a field and makes it required. */
export interface FormSettings {
  MemberNOEnabled: Code
  MemberMobileEnabled: Code
}

/** The fields that adding and editing have in common. */
export type Identity = Pick<MemberRecord, 'MemberNO' | 'UserName' | 'Mobile' | 'Mail'>

export interface NewMember extends Omit<Identity, 'Mail'>, Grade, Partial<Record<PayPart, number>> {
  /** Only merchants abroad send it. */
  Mail?: string
  Birth: string
  PlateNum: string
  /** The opening top-up, or 0. */
  DebitAmount: number
  /** The opening card's prices, in per cent of the list prices. */
  ProjectDiscount: number
  GoodsDiscount: number
  StoreID: Code
}
type PayPart = 'xianjin' | 'qrcode' | OwnPayCode

export interface AddedMember extends Pick<MemberRecord, 'MemberID' | 'UserName' | 'LastDebitCardID'> {
  /** The order of the opening top-up. */
  OrderPaperNO: string
  MemberConsume: Code
}

export interface Profile extends Identity, Pick<MemberRecord, 'StoreID' | 'StoreDesc' | 'Memo'> {
  EmployeeID: Code
  EmpUserName: string
  /** The store of the employee who looks after the member. */
  EmpStoreDesc: string
}

export interface StoredProfile extends Profile, FormSettings {
  $1: Array<{ StoreID: Code; StoreDesc: string }>
  $2: Array<{ StoreID: Code; EmployeeID: Code; UserName: string }>
}

export interface ProfileForm extends Omit<Identity, 'Mail'>, Pick<Profile, 'StoreID' | 'Memo'> {
  MemberID?: Code
  Mail?: string
  /** Sent with `Mail` and only with it. */
  UpdateMail?: 1
  /** In spite of its name, this is the employee's id. */
  EmpUserName: Code
}

export interface StoredGrade extends Grade, MemberGrade {
  $1: Grade[]
}

export const loadFormSettings = () => $frame.getDataObjectData<FormSettings>('MemberNOEnabled')
export const listGrades = async () => (await $frame.getStdQueryData<Grade>('MemberGradeStd')).StdQuery
export const loadProfile = (MemberID?: Code) =>
  $frame.getDataObjectData<StoredProfile>('APP_V2MemberModify', { MemberID })
export const loadGrade = (MemberID?: Code) =>
  $frame.getDataObjectData<StoredGrade>('APP_V2MemberDetailGrade', { MemberID })

export const addMember = (member: NewMember) => booking<AddedMember>('App_V2MemberAdd', member)

export const modifyProfile = (form: ProfileForm) => $frame.postBusiness('APP_MemberModify', form)

/** The memo is stored, so it is the same in every language. */
export const modifyPoints = (MemberID: Code | undefined, Points: string) =>
  $frame.postBusiness('APP_MemberModify', { MemberID, ModifyMemo: '手机端修改积分', Points })

export const modifyBirthday = (MemberID: Code | undefined, Birth: string) =>
  $frame.postBusiness('App_V2ModifyMember', { MemberID, Birth })

export const modifyGrade = (MemberID: Code | undefined, { GradeNO, GradeBegDate, GradeEndDate }: MemberGrade) =>
  $frame.postBusiness('App_V2ModifyMember', { MemberID, GradeNO, GradeBegDate, GradeEndDate })
