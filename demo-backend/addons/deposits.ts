import type {
  Collection,
  DepositItemTotals,
  DepositLogEntry,
  DepositMemberTotals,
  DepositOrder,
  NewDeposits,
} from '@/addons/deposits/deposits'
import { findsPerson, mobileFor, requireStore, worksIn } from '../access'
import { sum } from '../amounts'
import { finds, isSame, passes } from '../filters'
import { rowsOf } from '../forms'
import { findMember } from '../members/members'
import { DEPOSIT, type Deposit, type MerchantData } from '../model'
import { newPaperNO } from '../numbers'
import { answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { findStore } from '../settings/stores'
import { employeeName } from '../staff/names'
import { addDays, storeTime } from '../storeTime'
import { findItem, wholeCount } from './depositItems'

export function stateOn(day: string, { Qtys, ExpireDate }: Pick<Deposit, 'Qtys' | 'ExpireDate'>) {
  if (!Qtys) return DEPOSIT.cleared
  return ExpireDate < day ? DEPOSIT.expired : DEPOSIT.stored
}

const nowIn = (data: MerchantData, { StoreID }: Deposit) => storeTime(findStore(data, StoreID))
const stateOf = (data: MerchantData, deposit: Deposit) => stateOn(nowIn(data, deposit).slice(0, 10), deposit)

function findDeposit({ deposits }: MerchantData, caller: Caller, PaperNO: unknown) {
  const deposit = deposits.find((deposit) => isSame(deposit.PaperNO, PaperNO))
  if (!deposit) throw new Refusal('This deposit is not known.')
  requireStore(caller, deposit)
  return deposit
}

/** The deposits that a query asks for, newest first. */
const depositsFor = (data: MerchantData, { employee }: Caller, { StoreID, Tag, Name }: Parameters) =>
  data.deposits
    .filter((deposit) => passes(deposit.StoreID, StoreID) && worksIn(employee, deposit.StoreID))
    .filter((deposit) => passes(stateOf(data, deposit), Tag))
    .filter(({ MemberID }) => {
      const { UserName, Mobile } = findMember(data, MemberID)
      return findsPerson(employee, Name, [UserName], Mobile)
    })
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate) || b.PaperNO.localeCompare(a.PaperNO))

const distinct = (deposits: Deposit[], key: 'MemberID' | 'GoodsID') => [...new Set(deposits.map((item) => item[key]))]

const totalsOf = (deposits: Deposit[]) => ({
  TotalQtys: sum(...deposits.map(({ TotalQtys }) => TotalQtys)),
  RemainQtys: sum(...deposits.map(({ Qtys }) => Qtys)),
  OrderCount: deposits.length,
  MemberCount: distinct(deposits, 'MemberID').length,
  GoodsCount: distinct(deposits, 'GoodsID').length,
})

/** One row of totals for each member or item, with the fields that `describe` gives it. */
function totalsBy<Fields>(deposits: Deposit[], key: 'MemberID' | 'GoodsID', describe: (id: string) => Fields) {
  const rows = distinct(deposits, key).map((RowID) => {
    const own = deposits.filter((deposit) => deposit[key] === RowID)
    return { RowID, ...describe(RowID), ...totalsOf(own), LastCreateDate: own[0]?.CreateDate.slice(0, 10) }
  })
  return { rows, totals: totalsOf(deposits) }
}

const totalsByMember = (data: MerchantData, { employee }: Caller, deposits: Deposit[]) =>
  totalsBy(deposits, 'MemberID', (MemberID) => {
    const { UserName, Mobile } = findMember(data, MemberID)
    return { MemberID, UserName, Mobile: mobileFor(employee, Mobile) }
  })

function describeItem(data: MerchantData, GoodsID: string) {
  const { GoodsDesc, SpecType } = findItem(data, GoodsID)
  return { GoodsID, GoodsDesc, SpecType }
}

answerQuery<DepositMemberTotals>('APP_DepositMemberSummaryStd', 'staff', (query, data, caller) =>
  totalsByMember(data, caller, depositsFor(data, caller, query)),
)

answerQuery<DepositMemberTotals>('APP_DepositGoodsMemberReportStd', 'staff', (query, data, caller) => {
  const deposits = depositsFor(data, caller, query).filter(({ GoodsID }) => isSame(GoodsID, query.GoodsID))
  return totalsByMember(data, caller, deposits)
})

answerQuery<DepositItemTotals>('APP_DepositGoodsReportStd', 'staff', (query, data, caller) => {
  const isWanted = ({ GoodsID }: Deposit) => finds(query.GoodsDesc, findItem(data, GoodsID).GoodsDesc)
  return totalsBy(depositsFor(data, caller, query).filter(isWanted), 'GoodsID', (id) => describeItem(data, id))
})

answerQuery<DepositOrder>('APP_DepositMemberOrderStd', 'staff', (query, data, caller) => {
  const deposits = depositsFor(data, caller, query).filter(({ MemberID }) => isSame(MemberID, query.MemberID))
  const rows = deposits.map((deposit) => {
    const { PaperNO, MemberID, GoodsID, TotalQtys, Qtys, CreateDate, ExpireDate } = deposit
    const fields = { PaperNO, MemberID, TotalQtys, Qtys, CreateDate, ExpireDate }
    return { RowID: PaperNO, ...fields, ...describeItem(data, GoodsID), Tag: stateOf(data, deposit) }
  })
  return { rows, totals: totalsOf(deposits) }
})

answerQuery<DepositLogEntry>('APP_DepositOrderLogStd', 'staff', ({ PaperNO }, data, caller) =>
  findDeposit(data, caller, PaperNO).movements.map(({ EmployeeID, ...movement }, index) => ({
    ...movement,
    Idx: index + 1,
    CreateUser: EmployeeID,
    CreateUserName: employeeName(data, EmployeeID),
  })),
)

answerPost<NewDeposits>('APP_DepositOrderBatchAdd', 'staff', (form, data, { employee: { EmployeeID } }) => {
  const store = findStore(data, form.StoreID)
  const { MemberID } = findMember(data, form.MemberID)
  const lines = rowsOf(form, ['GoodsID', 'Qtys']).map(({ GoodsID, Qtys }) => ({
    ...findItem(data, GoodsID),
    Qtys: wholeCount(Qtys, 'quantity'),
  }))
  if (!lines.length) throw new Refusal('There is nothing to deposit.')
  const deleted = lines.find(({ Deleted }) => Deleted)
  if (deleted) throw new Refusal(`${deleted.GoodsDesc} can no longer be deposited.`)

  const CreateDate = storeTime(store)
  for (const { GoodsID, Day, Qtys } of lines) {
    data.deposits.push({
      PaperNO: newPaperNO(data, CreateDate),
      StoreID: store.StoreID,
      MemberID,
      GoodsID,
      TotalQtys: Qtys,
      Qtys,
      CreateDate,
      ExpireDate: addDays(CreateDate.slice(0, 10), Day),
      movements: [{ Qty: Qtys, EmployeeID, CreateDate, Memo: '' }],
    })
  }
})

answerPost<Collection>('APP_DepositOrderModify', 'staff', (form, data, caller) => {
  const deposit = findDeposit(data, caller, form.PaperNO)
  if (!isSame(deposit.MemberID, form.MemberID) || !isSame(deposit.GoodsID, form.GoodsID)) {
    throw new Refusal('This deposit is of another member or item.')
  }
  const taken = wholeCount(form.Qtys, 'quantity')
  if (stateOf(data, deposit) === DEPOSIT.expired) throw new Refusal('This deposit has expired.')
  if (taken > deposit.Qtys) throw new Refusal(`Only ${deposit.Qtys} left to collect.`)
  deposit.Qtys -= taken
  const { EmployeeID } = caller.employee
  deposit.movements.push({ Qty: -taken, EmployeeID, CreateDate: nowIn(data, deposit), Memo: '' })
})
