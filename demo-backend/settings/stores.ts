import { timeZoneTable } from '@/core/region/storeTimeZoneRules'
import { worksIn } from '../access'
import { isAll, isSame } from '../filters'
import { sentOf } from '../forms'
import { figures, newMembers } from '../ledger/figures'
import type { MerchantData, Store } from '../model'
import { answerObject, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { today } from '../storeTime'

export function findStore({ stores }: MerchantData, StoreID: unknown): Store {
  const store = stores.find((store) => isSame(store.StoreID, StoreID))
  if (!store) throw new Refusal('This store is not known.')
  return store
}

/** Where an employee may work; the owner everywhere. */
const storesOf = ({ stores }: MerchantData, { employee }: Caller) =>
  stores.filter(({ StoreID }) => worksIn(employee, StoreID))

answerQuery('APP_V2MStore', 'staff', ({ Type }, { stores, tables, printers, feeRules, deliveryBindings }) =>
  stores
    .filter((store) => isAll(Type) || isSame(store.Type, Type))
    .map((store) => {
      const count = (rows: { StoreID: string }[]) => rows.filter(({ StoreID }) => StoreID === store.StoreID).length
      return {
        ...store,
        TableCount: count(tables.filter(({ Tag }) => Tag !== 2)),
        HasPrintDevice: count(printers),
        HasCateringFee: count(feeRules),
        HasDistribution: count(deliveryBindings),
      }
    }),
)

answerObject('APP_V2MStore', 'staff', ({ StoreID }, data, { store }) =>
  isAll(StoreID) ? store : findStore(data, StoreID),
)
answerObject('AppV2EmployeeStoreInfo', 'staff', ({ StoreID }, data, { store }) =>
  isAll(StoreID) ? store : findStore(data, StoreID),
)
answerQuery('AppV2EmployeeStore', 'staff', (_parameters, data, caller) => storesOf(data, caller))

const EDITED = [
  'StoreDesc',
  'Tel',
  'StoreAddress',
  'StorePic',
  'ReserveBegTime',
  'ReserveEndTime',
  'IsReserve',
  'TimeZoneIana',
  'TimeZoneMssql',
  'DayCutoff',
  'DateFormat',
  'TimeFormat',
]

answerPost('APP_V2MStoreModify', 'manager', (form, data) => {
  const edited = sentOf(form, EDITED)
  const isKnown = timeZoneTable.some(({ iana }) => iana === edited.TimeZoneIana)
  if ('TimeZoneIana' in edited && !isKnown) throw new Refusal('This time zone is not known.')
  Object.assign(findStore(data, form.StoreID), edited)
})

const ofPeriod = (figures: object, ending: string) =>
  Object.fromEntries(Object.entries(figures).map(([name, value]) => [name + ending, value]))

// "ByMonth" is whatever range was chosen, "ByDay" today.
answerQuery('AppV2StoreListStd', 'staff', ({ beginDate, endDate }, data, caller) =>
  storesOf(data, caller).map((store) => {
    const { StoreID } = store
    const day = today(store)
    const chosen = { BegDate: beginDate ?? day, EndDate: endDate ?? day, StoreID }
    const now = { BegDate: day, EndDate: day, StoreID }
    const period = figures(data, chosen)
    const ofToday = figures(data, now)
    const joined = newMembers(data, chosen).length
    return {
      ...store,
      ...ofPeriod(period, 'ByMonth'),
      ...ofPeriod(ofToday, 'ByDay'),
      CashMemberTotalAmount: ofToday.CashMemberTotalAmount,
      MemberMultiToStore: period.MemberMultiToStore,
      NewMemberByMonth: joined,
      NewMemberByDay: newMembers(data, now).length,
      NewMemberPercentByMonth: period.MemberDistinctCount ? (100 * joined) / period.MemberDistinctCount : 0,
    }
  }),
)
