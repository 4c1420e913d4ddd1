import { giftEntries, type GiftItem } from '@/checkout/gifts/giftEntries'
import { $frame } from '@/core/backend/frame'
import { isCode, type Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { MemberRecord, MemberRights } from '../profile/memberRecord'

/** A stored-value card that the member holds. `Idx` is its tier. */
export interface MemberDebitCard {
  CardID: Code
  Idx: Code
  CardDesc: string
  Amount: number
  MemberID?: Code
}

/** A session package that the member holds. It is known by the number of its sale. */
export interface MemberTimesCard {
  PaperNO: string
  CardDesc: string
  SalePrice: number
  BuyTypeDesc: string
  EmployeeName: string
  CreateDate: string
  ChargeDay: string
  MemberID?: Code
}

interface PackageContent {
  CardPaperNO: string
  /** How many were granted, and how many of them are used. */
  Number: number
  ConsumeNumber: number
}

export interface PackageService extends PackageContent {
  ProjectDesc: string
  /** 0 usable. `TagDesc` describes any other state. */
  Tag: Code
  TagDesc: string
}

export interface PackageGoods extends PackageContent {
  GoodsDesc: string
  /** As for services, where the backend sends it. */
  Tag?: Code
}

/** What the backend has worked out from the member's orders. `my_…` is what the signed-in employee did. */
export interface MemberFigures {
  RFM_ConsumeDesc?: string
  Day_Number_Avg?: number
  LastDay_Operator?: string
  /** The days since the last visit. */
  LastDay_NowDay?: number
  First_DebitCard_Amount?: Amount
  First_DebitCard_ChargeDay?: string
  First_Card_Amount?: Amount
  First_Cards_Text?: string
  First_Card_ChargeDay?: string
  /** What was paid on the last visit. */
  LastDay_Card_Amount?: Amount
  LastDay_Consume_Amount?: Amount
  LastDay_Consume_Text?: string
  LastDay_Consume_ChargeDay?: string
  my_last_Consume_Amount?: Amount
  my_last_Consume_Number?: Code
  my_last_CreateDay?: string
  my_all_Consume_Amount?: Amount
  my_all_Consume_Number?: Code
  my_all_Card_Amount?: Amount
  my_all_Card_Number?: Code
}

type Largest<Kind extends string> = { [Field in `${Kind}_Max_Amount`]?: Amount } & {
  [Field in `${Kind}_Max_Operator` | `${Kind}_Max_CreateDate`]?: string
}

/** The past year, and the largest package, service, product and visit. */
export interface MemberInsights extends Largest<'Card' | 'Project' | 'Goods' | 'Day'> {
  LastYear_CashAmount?: Amount
  LastYear_ConsumeAmount?: Amount
  DebitCard_Max_Amount?: Amount
  Card_Max_CardDesc?: string
  Project_Max_Desc?: string
  Goods_Max_Desc?: string
  Day_Max_Number?: number
}

/** All that the hub shows about a member, except the visits. */
export interface MemberDetail extends MemberRecord, MemberRights, MemberFigures, MemberInsights {
  SysVersion: string
  /** 1: the merchant records body measurements. */
  BodyDescEnabled: Code
  MemberTagCount: number
  AllTagCount: number
  TagDesc?: string
  $2?: MemberTimesCard[]
  $3?: PackageService[]
  $4?: PackageGoods[]
  /** Open sales opportunities. */
  $5?: Array<{ OPPTypeDesc: string; EmpUserName: string; EstimatedAmount: Amount }>
  $6?: MemberDebitCard[]
  /** The latest measurements: `_BodyDesc1` is the name of the first and `BodyDesc1` its value, and so on up to 10. */
  $8?: Array<Record<string, string | number | null | undefined>>
  $9?: Array<{ TagDesc: string }>
}

/** How many of the member's packages have something left. */
export function countUsablePackages({ $2, $3, $4 }: Pick<MemberDetail, '$2' | '$3' | '$4'>) {
  const usable = [...($3 ?? []), ...($4 ?? [])].filter(({ Tag, Number, ConsumeNumber }) =>
    Tag === undefined ? !Number || ConsumeNumber < Number : isCode(Tag, 0),
  )
  return ($2 ?? []).filter(({ PaperNO }) => usable.some(({ CardPaperNO }) => isCode(CardPaperNO, PaperNO))).length
}

export const loadMemberDetail = (MemberID: Code) =>
  $frame.getDataObjectData<MemberDetail>('APP_V2MemberDetail', { MemberID })

/** Has the backend give the member a document number. The user didn't ask for it, so there is no success toast. */
export const generateMemberPaper = (MemberID: Code) =>
  $frame.postBusiness<{ OrderPaperNO: string }>('MemberPaperGen', { MemberID }, false)

export type CardGifts = Awaited<ReturnType<typeof loadCardGifts>>

/** The services and goods that came with a card's top-ups. */
export async function loadCardGifts({ CardID, Idx }: MemberDebitCard, MemberID: Code) {
  const params = { CardID, CardIdx: Idx, MemberID }
  const { $5, $6 } = await $frame.getDataObjectData<{ $5?: GiftItem[]; $6?: GiftItem[] }>(
    'App_V2DebitCardSelect',
    params,
  )
  return giftEntries($5 ?? [], $6 ?? [])
}
