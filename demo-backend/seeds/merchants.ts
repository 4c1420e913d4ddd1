/*
 * Holds the demo merchants as plain data and turns one of them into the MerchantData that the
 * other seeds fill. openMerchant finds the sign-in accounts by MerchantNO, has newMerchant set up
 * the business with its first store and its owner, then adds the remaining stores and the
 * remaining staff in the order of the profile. The stores come before the staff because a person
 * is placed in a store by its position in the list. Dates are counted back from the day passed in,
 * and picture colours are derived from the hue, so the same profile and day lead to the same dates
 * and pictures.
 */
import { accounts, DEMO_PASSWORD } from '../accounts'
import { firstPlan } from '../account/commissionPlans'
import { newEmployee, newMerchant, newStore } from '../account/newMerchant'
import { hashPassword } from '../account/passwords'
import { ROLE, type MerchantData, type Store, type Trade } from '../model'
import { pictureUrl } from '../pictures/drawings'
import { addDays } from '../storeTime'

/**
 * One member of staff as written in a profile. The position in the staff list matters as much as
 * the fields: it picks the sign-in account, the made-up phone number or mail address, the date of
 * joining and the hue of the picture.
 */
interface Person {
  name: string
  nickName: string
  /**
   * Without a role the person becomes a technician, and that also decides which stores and which
   * commission plan the person gets in openMerchant.
   */
  role?: number
  /** Which of the stores; the first one if nothing is said. */
  store?: number
  /** The work stations held: senior, intermediate, junior. */
  stations?: number[]
  /**
   * Someone who has left stays in the employee list with Tag 2 instead of 0, so seeds that skip a
   * set Tag, such as the shift assignments, leave the person out.
   */
  former?: true
}

/**
 * The input of openMerchant. MerchantNO has to occur in accounts as well, and the staff list has
 * to start with the owner, whose name is handed to newMerchant.
 */
export interface Profile {
  MerchantNO: string
  name: string
  trade: Trade
  country: string
  /**
   * Copied to the merchant itself and to each of its stores; a store can still override it with
   * its own values.
   */
  zone: Pick<Store, 'TimeZoneIana' | 'TimeZoneMssql'>
  /** Of the merchant's logo and, turned a little, of the staff's pictures. */
  hue: number
  /**
   * Needs at least one entry. Only the description is required; whatever else is given here wins
   * over the defaults that openMerchant puts together.
   */
  stores: (Partial<Store> & Pick<Store, 'StoreDesc'>)[]
  /** The first three have the accounts to sign in with. */
  staff: Person[]
}

const china = { TimeZoneIana: 'Asia/Shanghai', TimeZoneMssql: 'China Standard Time' }
const newYork = { TimeZoneIana: 'America/New_York', TimeZoneMssql: 'Eastern Standard Time' }

/**
 * The last digit of each MerchantNO is different, and it has to stay so, because the made-up
 * mobile numbers of the staff are told apart between merchants by that digit alone.
 */
export const profiles: Profile[] = [
  {
    MerchantNO: '10001',
    name: '花间小筑',
    trade: 'mei',
    country: 'CN',
    zone: china,
    hue: 340,
    stores: [
      { StoreDesc: '花间小筑·滨江店', StoreAddress: '江城市滨江路18号', Tel: '010-80000101', ReserveBegTime: '10:00' },
      {
        StoreDesc: '花间小筑·湖畔店',
        StoreAddress: '江城市湖畔街6号2层',
        Tel: '010-80000102',
        ReserveBegTime: '10:00',
      },
    ],
    staff: [
      { name: '林晚晴', nickName: '晚晴', role: ROLE.owner },
      { name: '周子墨', nickName: '子墨', role: ROLE.manager, stations: [1] },
      { name: '许念', nickName: '小念', stations: [1, 2] },
      { name: '沈嘉禾', nickName: '嘉禾', stations: [2] },
      { name: '苏言', nickName: '苏苏', stations: [2, 3] },
      { name: '何知夏', nickName: '夏夏', role: ROLE.frontDesk },
      { name: '顾南星', nickName: '南星', role: ROLE.manager, store: 1, stations: [1] },
      { name: '程一诺', nickName: '一诺', store: 1, stations: [2] },
      { name: '江映雪', nickName: '小雪', store: 1, stations: [3] },
      { name: '陆青禾', nickName: '青禾', former: true },
    ],
  },
  {
    MerchantNO: '10002',
    name: '巷口小灶',
    trade: 'canyin',
    country: 'CN',
    zone: china,
    hue: 18,
    stores: [
      {
        StoreDesc: '巷口小灶·老街店',
        StoreAddress: '江城市老街32号',
        Tel: '010-80000201',
        DistributionOrderAmount: 30,
        DistributionKM: 5,
      },
      { StoreDesc: '巷口小灶·大学城店', StoreAddress: '江城市书院路9号', Tel: '010-80000202', DistributionKM: 3 },
    ],
    staff: [
      { name: '陈大勺', nickName: '陈师傅', role: ROLE.owner },
      { name: '方小满', nickName: '小满', role: ROLE.manager },
      { name: '罗小北', nickName: '小北', role: ROLE.frontDesk },
      { name: '唐果', nickName: '果果' },
      { name: '邓阿姨', nickName: '邓姨' },
      { name: '叶知秋', nickName: '知秋', role: ROLE.manager, store: 1 },
      { name: '钱多多', nickName: '多多', role: ROLE.frontDesk, store: 1 },
    ],
  },
  {
    MerchantNO: '10003',
    name: '毛团乐园',
    trade: 'pet',
    country: 'CN',
    zone: china,
    hue: 200,
    stores: [{ StoreDesc: '毛团乐园', StoreAddress: '江城市公园里5号', Tel: '010-80000301' }],
    staff: [
      { name: '宋喵喵', nickName: '喵姐', role: ROLE.owner },
      { name: '杜若溪', nickName: '若溪', role: ROLE.manager, stations: [1] },
      { name: '于小川', nickName: '小川', stations: [1, 2] },
      { name: '白灵', nickName: '灵灵', stations: [2] },
      { name: '姚远', nickName: '远远', role: ROLE.frontDesk, stations: [3] },
    ],
  },
  {
    MerchantNO: '10004',
    name: '亮辙洗护',
    trade: 'qmei',
    country: 'CN',
    zone: china,
    hue: 220,
    stores: [
      { StoreDesc: '亮辙洗护', StoreAddress: '江城市环城东路77号', Tel: '010-80000401', ReserveBegTime: '08:00' },
    ],
    staff: [
      { name: '高远航', nickName: '高哥', role: ROLE.owner },
      { name: '石磊', nickName: '石头', role: ROLE.manager, stations: [1] },
      { name: '孟小虎', nickName: '小虎', stations: [1, 2] },
      { name: '魏东', nickName: '阿东', stations: [2] },
      { name: '熊大力', nickName: '大力', stations: [3] },
    ],
  },
  {
    MerchantNO: '10005',
    name: 'Harbor Lane',
    trade: 'lingshou',
    country: 'US',
    zone: newYork,
    hue: 170,
    stores: [
      { StoreDesc: 'Harbor Lane – Old Port', StoreAddress: '12 Example Wharf', Tel: '12075550101' },
      { StoreDesc: 'Harbor Lane – Market Square', StoreAddress: '4 Sample Street', Tel: '12075550102' },
    ],
    staff: [
      { name: 'Nora Whitfield', nickName: 'Nora', role: ROLE.owner },
      { name: 'Caleb Moss', nickName: 'Caleb', role: ROLE.manager },
      { name: 'Ivy Tran', nickName: 'Ivy', role: ROLE.frontDesk },
      { name: 'Theo Lindqvist', nickName: 'Theo' },
      { name: 'Priya Anand', nickName: 'Priya', role: ROLE.manager, store: 1 },
      { name: 'Sam Okafor', nickName: 'Sam', role: ROLE.frontDesk, store: 1 },
    ],
  },
  {
    MerchantNO: '10006',
    name: 'Willow & Fern',
    trade: 'mei',
    country: 'US',
    zone: newYork,
    hue: 130,
    stores: [
      { StoreDesc: 'Willow & Fern – Elm Street', StoreAddress: '21 Example Street', Tel: '12075550160' },
      { StoreDesc: 'Willow & Fern – Riverside', StoreAddress: '8 Sample Quay', Tel: '12075550161' },
    ],
    staff: [
      { name: 'Elena Marsh', nickName: 'Elena', role: ROLE.owner },
      { name: 'Jonas Reed', nickName: 'Jonas', role: ROLE.manager, stations: [1] },
      { name: 'Mia Sorrel', nickName: 'Mia', stations: [1, 2] },
      { name: 'Talia Brook', nickName: 'Talia', stations: [2, 3] },
      { name: 'Owen Pike', nickName: 'Owen', role: ROLE.frontDesk },
      { name: 'Rhea Calder', nickName: 'Rhea', role: ROLE.manager, store: 1, stations: [1] },
      { name: 'Luca Fenn', nickName: 'Luca', store: 1, stations: [2, 3] },
      { name: 'Greta Holm', nickName: 'Greta', former: true },
    ],
  },
  {
    MerchantNO: '10007',
    name: 'Copper Kettle',
    trade: 'canyin',
    country: 'US',
    zone: newYork,
    hue: 28,
    stores: [
      {
        StoreDesc: 'Copper Kettle',
        StoreAddress: '3 Example Square',
        Tel: '12075550170',
        DistributionOrderAmount: 15,
        DistributionKM: 5,
      },
    ],
    staff: [
      { name: 'Marco Bellamy', nickName: 'Marco', role: ROLE.owner },
      { name: 'June Harlow', nickName: 'June', role: ROLE.manager },
      { name: 'Felix Dunn', nickName: 'Felix', role: ROLE.frontDesk },
      { name: 'Anya Voss', nickName: 'Anya' },
      { name: 'Desmond Cole', nickName: 'Desmond' },
    ],
  },
  {
    MerchantNO: '10008',
    name: 'North Thread',
    trade: 'fuzhuang',
    country: 'US',
    zone: newYork,
    hue: 240,
    stores: [{ StoreDesc: 'North Thread', StoreAddress: '56 Sample Avenue', Tel: '12075550180' }],
    staff: [
      { name: 'Astrid Lowe', nickName: 'Astrid', role: ROLE.owner },
      { name: 'Miles Farrow', nickName: 'Miles', role: ROLE.manager },
      { name: 'Cleo Barnes', nickName: 'Cleo', role: ROLE.frontDesk },
      { name: 'Ravi Menon', nickName: 'Ravi' },
    ],
  },
  {
    MerchantNO: '10009',
    name: 'Bright Notes',
    trade: 'jiaopei',
    country: 'US',
    zone: newYork,
    hue: 48,
    stores: [{ StoreDesc: 'Bright Notes', StoreAddress: '9 Example Court', Tel: '12075550190' }],
    staff: [
      { name: 'Helen Ashby', nickName: 'Helen', role: ROLE.owner },
      { name: 'Tomas Vale', nickName: 'Tomas', role: ROLE.manager, stations: [1] },
      { name: 'Lily Corwin', nickName: 'Lily', stations: [1, 2] },
      { name: 'Ezra Boone', nickName: 'Ezra', stations: [2, 3] },
      { name: 'Nina Frost', nickName: 'Nina', role: ROLE.frontDesk },
    ],
  },
]

/**
 * Also limits the staff list: people join 90 days apart, so the twelfth, at index 11, joins 10
 * days before today (990 - 1000), while a thirteenth would join 80 days in the future.
 */
const OPENED_DAYS_AGO = 1000

/**
 * Worked out once when the module loads and then shared by the owners and staff of all profiles,
 * so DEMO_PASSWORD is the password of each demo account.
 */
const PasswordHash = hashPassword(DEMO_PASSWORD, 'demo')

/**
 * What differs from the defaults of newMerchant, by trade. The values are strings, '1' and '0'
 * included, and are compared as strings elsewhere. A trade without an entry, such as jiaopei,
 * keeps its defaults.
 */
const settings: Partial<Record<Trade, Record<string, string>>> = {
  mei: { BodyDescEnabled: '1', EnabledPoints: '1', OrderTipEnabled: '0', ServiceLogMinLen: '10' },
  canyin: { OrderDisplayGoodsImage: '1', OrderTipEnabled: '0', OutsiderUserInfo: '0', PromoterShareholderRule: '1' },
  pet: { EnabledPoints: '1', OrderTipEnabled: '0' },
  qmei: { ServiceLogImgBefore: '1', ServiceLogImgAfter: '1', OrderTipEnabled: '0' },
  fuzhuang: { OutsiderUserInfo: '0' },
  lingshou: { OutsiderUserInfo: '0', PromoterShareholderRule: '1' },
}

/**
 * Laid over the trade's settings for merchants outside China, so here the '1' replaces an
 * OrderTipEnabled of '0' from the table above.
 */
const TIPS_ABROAD = { OrderTipEnabled: '1', OrderTipChoise: '2,1☷10,2☷15,2' }

/** The merchant with its stores and staff, as it opened some years ago. */
export function openMerchant(profile: Profile, today: string): MerchantData {
  const { MerchantNO, name, trade, country, zone, hue, stores, staff } = profile
  const isChina = country === 'CN'
  // A profile without an entry in accounts fails right here, since undefined can't be
  // destructured.
  const { owner, manager, employee } = Object.values(accounts).find((account) => account.MerchantNO === MerchantNO)!
  // Gives a person one way to be reached and to sign in: a mobile number in China, a mail address
  // elsewhere, with the other one left empty. Index 0 to 2 take the owner, manager and employee
  // accounts; from index 3 on there is no account and a made-up contact is used.
  const contact = (index: number) => {
    const account = [owner, manager, employee][index]
    // Eleven digits as long as there are fewer than 100 staff. The fourth person of merchant 10001
    // has index 3 and gets 1380000, 1, 0 and 04, which makes 13800001004.
    const Mobile = `1380000${MerchantNO.at(-1)}0${String(index + 1).padStart(2, '0')}`
    // The replacement relies on the word "owner" in the owner's address. Without it the address
    // would come back unchanged and the staff would share it.
    return isChina
      ? { Mobile: account ?? Mobile, Mail: '' }
      : { Mobile: '', Mail: account ?? owner.replace('owner', `staff${index}`) }
  }

  const data = newMerchant({
    MerchantNO,
    MerchantDesc: name,
    SysVersion: trade,
    RegisterCountry: country,
    ...zone,
    UserName: staff[0]!.name,
    ...contact(0),
    PasswordHash,
    CreateDate: `${addDays(today, -OPENED_DAYS_AGO)} 10:00:00`,
  })
  data.merchant.LogoUrl = pictureUrl('shop', hue)
  // Later sources win, so the order is defaults, trade, then tips. For a merchant in China the
  // last argument is false, which Object.assign ignores, as it does an undefined trade entry.
  Object.assign(data.settings, settings[trade], !isChina && TIPS_ABROAD)

  const formats = isChina ? {} : { DateFormat: 'MDY_SLASH', TimeFormat: 'H12' }
  // The store that newMerchant has already made. It is kept and filled in rather than replaced, so
  // that its StoreID still fits the owner created along with it.
  const [first] = data.stores
  // data.stores is only replaced when the whole map is done, so newStore still sees the original
  // list while the further stores are being made.
  data.stores = stores.map((store, index) => {
    // The hue is an angle, hence the remainder: the second store of a merchant with hue 340 gets
    // 380 % 360, which is 20.
    const StorePic = pictureUrl('shop', (hue + index * 40) % 360)
    // The profile's own fields come last, so they override the zone, the formats and the picture.
    const opened = { ...zone, ...formats, StorePic, ...store }
    return index ? newStore(data, opened) : { ...first!, ...opened }
  })

  // Relies on data.employees growing in step with staff: the owner is there from newMerchant, and
  // each later round pushes one employee before it fills in the entry at the same index.
  for (const [
    index,
    { name: UserName, nickName: NickName, role, store = 0, stations = [], former },
  ] of staff.entries()) {
    // The number in the profile is a position in data.stores, so it must point at a store that the
    // profile lists.
    const { StoreID } = data.stores[store]!
    const CreateDate = `${addDays(today, index * 90 - OPENED_DAYS_AGO)} 10:00:00`
    const RoleID = role ?? ROLE.technician
    if (index)
      data.employees.push(newEmployee(data, { UserName, StoreID, CreateDate, RoleID, PasswordHash, ...contact(index) }))
    // Fills in what the owner and the added staff have in common. Technicians belong to their own
    // store only and get a plan for items; the other roles are given all stores, and managers a
    // plan for the store. Work stations turn from a list into flags, so [1, 2] becomes 1, 1, 0.
    Object.assign(data.employees[index]!, {
      NickName,
      HeadimgUrl: pictureUrl('face', (hue + index * 50) % 360),
      StoreIDS: RoleID === ROLE.technician ? [StoreID] : data.stores.map((each) => each.StoreID),
      Tag: former ? 2 : 0,
      WorkStation1: stations.includes(1) ? 1 : 0,
      WorkStation2: stations.includes(2) ? 1 : 0,
      WorkStation3: stations.includes(3) ? 1 : 0,
      ItemBonusNO: RoleID === ROLE.technician ? firstPlan(data, 3) : '',
      StoreBonusNO: RoleID === ROLE.manager ? firstPlan(data, 4) : '',
    })
  }
  return data
}
