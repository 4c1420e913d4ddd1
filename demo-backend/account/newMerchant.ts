/*
 * Assembles the data of a new merchant in memory, and supplies the defaults for single stores and
 * employees. `newMerchant` fills one data object step by step, and the order matters: the plans
 * must exist before the owner, whose starting plans are looked up in them, and the store before
 * the owner, who needs its number. IDs are drawn from the same data object. Adding the result to
 * the world is left to the caller.
 */
import { resolveCurrencySymbol } from '@/core/region/merchantBrandRules'
import {
  ALL_RIGHTS,
  CATEGORY,
  emptyMerchantData,
  ROLE,
  type Employee,
  type MerchantData,
  type Right,
  type Rights,
  type Store,
  type Trade,
} from '../model'
import { newID } from '../numbers'
import { startingPlans, usualPlans } from './commissionPlans'
import { countries } from './countries'

/**
 * The checked input of a registration. The password arrives already hashed, and the contact that
 * wasn't used to register is an empty string.
 */
export interface Registration {
  MerchantNO: string
  MerchantDesc: string
  SysVersion: Trade
  RegisterCountry: string
  TimeZoneIana: string
  TimeZoneMssql: string
  UserName: string
  Mobile: string
  Mail: string
  PasswordHash: string
  CreateDate: string
}

/** Those who serve sell and look after their customers, and no more. */
const FOR_SERVICE: Right[] = ['Track', 'MemberConsume', 'OutsiderConsume']

/**
 * The owner gets everything, a manager everything but `IsSysMan`, and anybody else only the rights
 * in `FOR_SERVICE`, as far as `ALL_RIGHTS` grants them.
 */
function rightsFor(role: number): Rights {
  if (role === ROLE.owner) return ALL_RIGHTS
  // A copy, because the loop below sets rights to 0 and must not change the shared `ALL_RIGHTS`.
  const rights: Rights = { ...ALL_RIGHTS, IsSysMan: 0 }
  if (role === ROLE.manager) return rights
  for (const right of Object.keys(rights) as Right[]) if (!FOR_SERVICE.includes(right)) rights[right] = 0
  return rights
}

type Someone = Pick<Employee, 'UserName' | 'StoreID' | 'CreateDate'> & Partial<Employee>

/** An employee with the rights that go with the role. */
export function newEmployee(data: MerchantData, someone: Someone): Employee {
  const { RoleID = ROLE.technician } = someone
  // `someone` is spread last, so whatever the caller gives replaces the defaults and even the
  // rights of the role. Without a role, the employee is a technician.
  return {
    ...rightsFor(RoleID),
    EmployeeID: newID(data, 'E'),
    MerchantNO: data.merchant.MerchantNO,
    NickName: someone.UserName,
    Mobile: '',
    Mail: '',
    PasswordHash: '',
    RoleID,
    StoreIDS: [someone.StoreID],
    Tag: 0,
    WorkStation1: 0,
    WorkStation2: 0,
    WorkStation3: 0,
    HeadimgUrl: '',
    ...startingPlans(data),
    ItemBonusNO: '',
    StoreBonusNO: '',
    IsReserve: 1,
    ReserveCount: 0,
    InfoUrl: '',
    Memo: '',
    CancelDate: '',
    AppConfig: '',
    ...someone,
  }
}

/**
 * Fields in `store` win over the defaults, which include the time zone of Shanghai. A store
 * elsewhere has to bring both zone names.
 */
export function newStore(data: MerchantData, store: Partial<Store> & Pick<Store, 'StoreDesc'>): Store {
  return {
    StoreID: newID(data, 'S'),
    StoreAddress: '',
    Tel: '',
    StorePic: '',
    Type: 0,
    IsReserve: 1,
    ReserveBegTime: '09:00',
    ReserveEndTime: '21:00',
    TimeZoneIana: 'Asia/Shanghai',
    TimeZoneMssql: 'China Standard Time',
    DayCutoff: '04:00:00',
    DateFormat: 'YMD_DASH',
    TimeFormat: 'H24',
    DistributionOrderAmount: 0,
    DistributionKM: 20,
    DistributionDay: 0,
    ...store,
  }
}

/** All that a merchant has after registration: a store, its owner, commission plans, and one category of each kind. */
export function newMerchant(registration: Registration): MerchantData {
  const { MerchantNO, MerchantDesc, RegisterCountry, Mobile, Mail, CreateDate, SysVersion } = registration
  const isChina = RegisterCountry === 'CN'
  // The fallback applies only to a country that isn't in the table.
  const CurrencyCode = countries[RegisterCountry]?.currency ?? 'USD'
  const data = emptyMerchantData({
    MerchantNO,
    MerchantDesc,
    LogoUrl: '',
    Mobile,
    Mail,
    CurrencyCode,
    CurrencySymbol: resolveCurrencySymbol({ CurrencyCode }),
    RegisterCountry,
    CreateDate,
    LaKaLaMerchantNO: isChina ? `Q${MerchantNO}` : '',
  })
  data.settings.SysVersion = SysVersion
  data.commissionPlans = usualPlans(data)

  const { TimeZoneIana, TimeZoneMssql } = registration
  // The first store takes the merchant's name. Its phone number stays empty after a registration
  // by mail.
  const store = newStore(data, { StoreDesc: MerchantDesc, Tel: Mobile, TimeZoneIana, TimeZoneMssql })
  data.stores.push(store)
  const { UserName, PasswordHash } = registration
  const { StoreID } = store
  data.employees.push(
    newEmployee(data, { UserName, Mobile, Mail, PasswordHash, StoreID, CreateDate, RoleID: ROLE.owner }),
  )

  for (const Type of [CATEGORY.goods, CATEGORY.services, CATEGORY.packages, CATEGORY.cards]) {
    const CateDesc = isChina ? '默认分类' : 'Default'
    data.categories.push({ CateNO: newID(data, 'K'), CateDesc, Type, StoreID: '', RemindDay: 0, OrderIdx: 0 })
  }
  data.specUnits.push({ SpecNO: newID(data, 'U'), SpecDesc: isChina ? '个' : 'pc', Type: 0 })
  data.trackTemplates.push({
    TrackTemplateID: newID(data, 'F'),
    TrackTemplateDesc: isChina ? '不需要回访' : 'No follow-up',
    Type: 2,
    stages: [],
  })
  return data
}
