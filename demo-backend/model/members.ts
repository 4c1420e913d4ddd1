import type { ContentTerms, UseRule } from './catalogue'
import type { Flag } from './merchant'

export interface Member {
  MemberID: string
  /** The member's document number; empty until it is asked for. */
  PaperNO: string
  UserName: string
  NickName: string
  Mobile: string
  MemberNO: string
  Mail: string
  Birth: string
  HeadimgUrl: string
  /** 2: follows the merchant's official account. */
  Subscribe: number
  StoreID: string
  /** The employee who looks after the member; empty for nobody. */
  EmployeeID: string
  GradeNO: string
  GradeBegDate: string
  GradeEndDate: string
  Points: number
  /** The part of the points that was changed by hand. */
  PointsByHand: number
  Memo: string
  /** The business day on which the member joined. */
  ChargeDay: string
  CreateDate: string
  plates: string[]
}

export interface MemberGrade {
  GradeNO: string
  GradeDesc: string
}

/** Top-level categories have no `CateUpNO`; those below hold tags, or one value each. */
export interface TagCategory {
  CateNO: string
  CateDesc: string
  CateTips: string
  CateUpNO: string
  /** 1 tags to tick, 2 a date, 3 a text, 4 a picture. */
  MemberTagType: 1 | 2 | 3 | 4
}

export interface Tag {
  TagNO: string
  TagDesc: string
  TagTips: string
  CateNO: string
}

/** A tag that a member has, or the member's value of a category; then `TagNO` is the category's number. */
export interface MemberTag {
  MemberID: string
  TagNO: string
  MemberTagMemo: string
}

type TenOf<Name extends string, Value> = Partial<Record<`${Name}${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10}`, Value>>

export interface Measurement extends TenOf<'Body', string> {
  MemberID: string
  ChargeDay: string
}

/** One balance: a member's card product and tier. */
export interface MemberCard {
  MemberID: string
  CardID: string
  CardIdx: number
  Amount: number
  CreateDate: string
  /** The last use; empty until then. */
  LastDay: string
}

/** What was granted and how much of it is used; `Number` is the granted count. */
export interface Grant extends ContentTerms, Partial<UseRule> {
  /** The sale that granted it. */
  PaperNO: string
  MemberID: string
  ContentID: string
  /** 1 goods, 2 a service. */
  ContentType: 1 | 2
  Used: number
  /** 1: validity counts from the first use of the whole card or package, 0: from the sale. */
  FirstConsumeDate: Flag
  /** The day from which validity counts; empty until the first use. */
  BegDate: string
}

/** A gift that came with the top-up of a card. */
export interface CardGift extends Grant {
  CardID: string
  CardIdx: number
}

export interface MemberPackage {
  /** The number of the sale. */
  PaperNO: string
  MemberID: string
  CardID: string
  CardDesc: string
  SalePrice: number
  BuyTypeDesc: string
  EmployeeID: string
  StoreID: string
  ChargeDay: string
  CreateDate: string
}

interface Movement {
  /** The order behind it. */
  RelPaperNO: string
  MemberID: string
  EmployeeID: string
  StoreID: string
  ChargeDay: string
  CreateDate: string
}

/** A change of a card's balance. */
export interface CardMovement extends Movement {
  CardID: string
  CardIdx: number
  /** 1 top-up, 2 redemption, 3 and 4 the same voided. */
  Type: 1 | 2 | 3 | 4
  Amount: number
  AfterAmount: number
  RelContentDesc: string
}

/** Uses taken from a gift or from a package. */
export interface UseMovement extends Movement {
  /** The sale that had granted it. */
  PaperNO: string
  ContentID: string
  Number: number
  Extracharge: number
  /** 1: the order was cancelled. */
  Voided: Flag
}

export interface Reminder {
  MemberID: string
  EmployeeID: string
  RemindDate: string
  RemindMemo: string
  /** Set by the latest answer to a reminder: until `RemindDate`, the member isn't listed as due for a visit. */
  pauses?: true
}

export interface MembersPart {
  members: Member[]
  memberGrades: MemberGrade[]
  tagCategories: TagCategory[]
  tags: Tag[]
  memberTags: MemberTag[]
  /** What the merchant's measurements are called; those without a name are not in use. */
  bodyDesc: TenOf<'BodyDesc', string>
  measurements: Measurement[]
  memberCards: MemberCard[]
  cardGifts: CardGift[]
  memberPackages: MemberPackage[]
  packageContents: Grant[]
  cardMovements: CardMovement[]
  useMovements: UseMovement[]
  reminders: Reminder[]
}

export const emptyMembers = (): MembersPart => ({
  members: [],
  memberGrades: [],
  tagCategories: [],
  tags: [],
  memberTags: [],
  bodyDesc: {},
  measurements: [],
  memberCards: [],
  cardGifts: [],
  memberPackages: [],
  packageContents: [],
  cardMovements: [],
  useMovements: [],
  reminders: [],
})
