import { normalizeContact, type Channel } from '@/core/backend/loginAccount'
import { ROLE, type Right } from '@/core/merchant/roles'
import { isChinaMerchant } from '@/core/region/regionRules'
import { isCode, type Code } from '@/core/values/codes'
import { mergeChoices, mergerOf } from '@/core/values/versions'
import { flagsOf, powerOf } from './employeeRights'

export const ROLES = { ...ROLE, technician: 3, reception: 6 } as const
export const STATUS = { active: 0, former: 2 } as const
export const STATIONS = [1, 2, 3] as const

type PlanKind = 'Sale' | 'Work' | 'Item' | 'Store'

interface Fields
  extends
    Record<Right | `WorkStation${(typeof STATIONS)[number]}` | `${PlanKind}BonusNO`, Code>,
    Record<`${PlanKind}${'Bonus' | 'RuleType'}Desc`, string> {
  EmployeeID: Code
  UserName: string
  NickName: string
  Mobile: string
  Mail: string
  RoleID: Code
  StoreID: Code
  Tag: Code
  HeadimgUrl: string
  IsReserve: Code
  ReserveCount: Code
  InfoUrl: string
  Memo: string
  /** The merchant's stores. */
  $1: Array<{ StoreID: Code; StoreDesc: string }>
  /** The stores in which the employee may work. */
  $2: Array<{ StoreID: Code }>
}

/** For a new employee the backend sends only the stores and its defaults. */
export type EmployeeRecord = { [Field in keyof Fields]?: Fields[Field] | null }

export interface Plan {
  name: string
  BonusNO?: Code
  RuleTypeDesc: string
}

/** A number or address, with the code that proves who holds it. */
export interface ProvenAccount {
  account: string
  /** Of the message that carried the code. */
  logNO?: string
  ValidateCode: string
}

export type EmployeeForm = ReturnType<typeof employeeForm>

/** Employees in mainland China sign in by mobile number, all others by email address. */
export const accountChannel = (country: unknown): Channel => (isChinaMerchant(country) ? 'mobile' : 'mail')

const rankOf = (role?: Code) => (isCode(role, ROLES.owner) ? 2 : isCode(role, ROLES.manager) ? 1 : 0)

/** Nobody may give a role above their own, or change somebody who has one. */
export const isAbove = (role: Code, ownRole?: Code) => rankOf(role) > rankOf(ownRole)

export const blankAccount = (): ProvenAccount => ({ account: '', ValidateCode: '' })

/** Returns the account of the merchant's kind, or the other one for someone who registered with that. */
export function loginAccount({ Mobile, Mail }: Pick<EmployeeRecord, 'Mobile' | 'Mail'>, channel: Channel) {
  return (channel === 'mobile' ? Mobile || Mail : Mail || Mobile) ?? ''
}

export function accountFields({ account, logNO, ValidateCode }: ProvenAccount, channel: Channel) {
  const contact = normalizeContact(channel, account)
  return channel === 'mobile'
    ? { Mobile: contact, SmsLogNO: logNO, ValidateCode }
    : { Mail: contact, MailLogNO: logNO, ValidateCode }
}

const planOf = (record: EmployeeRecord, kind: PlanKind): Plan => ({
  name: record[`${kind}BonusDesc`] ?? '',
  BonusNO: record[`${kind}BonusNO`] === '' ? undefined : (record[`${kind}BonusNO`] ?? undefined),
  RuleTypeDesc: record[`${kind}RuleTypeDesc`] ?? '',
})

export function employeeForm(record: EmployeeRecord) {
  const stores = record.$1 ?? []
  // The two result sets may type an id differently, and the checkboxes compare strictly.
  const asListed = (id: Code) => stores.find(({ StoreID }) => isCode(StoreID, id))?.StoreID ?? id
  return {
    UserName: record.UserName ?? '',
    NickName: record.NickName ?? '',
    Mobile: record.Mobile ?? '',
    Mail: record.Mail ?? '',
    newAccount: blankAccount(),
    Password: '',
    HeadimgUrl: record.HeadimgUrl ? [record.HeadimgUrl] : [],
    stores,
    StoreID: record.StoreID ?? undefined,
    StoreIDS: (record.$2 ?? []).map(({ StoreID }) => asListed(StoreID)),
    Tag: Number(record.Tag ?? STATUS.active),
    RoleID: Number(record.RoleID) || ROLES.technician,
    WorkStation: STATIONS.filter((station) => isCode(record[`WorkStation${station}`], 1)),
    plans: {
      sales: planOf(record, 'Sale'),
      labor: planOf(record, 'Work'),
      item: planOf(record, 'Item'),
      store: planOf(record, 'Store'),
    },
    Power: powerOf(record),
    /** Not on the screen, and posted as loaded. */
    kept: {
      IsReserve: record.IsReserve ?? 1,
      ReserveCount: record.ReserveCount ?? 0,
      ModifyMemberInfo: record.ModifyMemberInfo ?? 0,
      ViewAllMember: record.ViewAllMember ?? 0,
      InfoUrl: record.InfoUrl ?? '',
      Memo: record.Memo ?? '',
    },
  }
}

/** A right or store that a colleague has taken away stays taken away, and what another one has granted is kept. */
export const mergeEmployees = mergerOf<EmployeeForm>({
  StoreIDS: mergeChoices,
  WorkStation: mergeChoices,
  Power: mergeChoices,
  plans: mergerOf(),
})

/** A new employee starts as an active technician in the first store. */
export function newEmployeeForm(defaults: EmployeeRecord): EmployeeForm {
  const $2 = defaults.$1?.slice(0, 1) ?? []
  return employeeForm({ ...defaults, Tag: STATUS.active, RoleID: ROLES.technician, StoreID: $2[0]?.StoreID, $2 })
}

export type EmployeePayload = ReturnType<typeof employeePayload>

/** Without an `EmployeeID` it adds the employee. Only then are the account and the password set. */
export function employeePayload(form: EmployeeForm, channel: Channel, EmployeeID?: Code) {
  const { UserName, NickName, RoleID, StoreID, Tag, WorkStation, Power, plans } = form
  // Everybody may work in the home store, ticked or not.
  const StoreIDS = [...new Set([...(StoreID === undefined ? [] : [StoreID]), ...form.StoreIDS])]
  const isNew = EmployeeID === undefined
  const noAccount = { Mobile: '', Mail: '', [channel === 'mobile' ? 'MailLogNO' : 'SmsLogNO']: '' }
  const account = isNew ? accountFields(form.newAccount, channel) : { Mobile: form.Mobile, Mail: form.Mail }
  return {
    UpdateFlag: isNew ? 'I' : 'U',
    EmployeeID,
    UserName,
    NickName,
    ...noAccount,
    ...account,
    Password: isNew ? form.Password : '',
    RoleID,
    Tag,
    StoreID,
    StoreIDS,
    Stores: StoreIDS,
    HeadimgUrl: form.HeadimgUrl.at(0),
    WorkStation,
    ...Object.fromEntries(STATIONS.map((station) => [`WorkStation${station}`, Number(WorkStation.includes(station))])),
    SaleBonusNO: plans.sales.BonusNO,
    WorkBonusNO: plans.labor.BonusNO,
    ItemsBonusNO: plans.item.BonusNO, // read as `ItemBonusNO`
    StoreBonusNO: plans.store.BonusNO,
    Power,
    ...flagsOf(Power),
    ...form.kept,
    $1: [],
    $2: [],
  }
}
