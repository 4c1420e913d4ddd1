import type { HistoryPage } from '@/members/history/visits'
import { sum } from '../amounts'
import { arrearsOf } from '../ledger/arrears'
import { SERVICE_LINES } from '../ledger/sales'
import { ORDER, type MerchantData, type Order } from '../model'
import { takePage } from '../orders/paging'
import { amountsOf, creditRows, lineRow } from '../orders/rows'
import { visitsOf } from '../orders/visits'
import { answerObject, type Caller } from '../server'
import { employeeName } from '../staff/names'
import { today } from '../storeTime'
import { mayModifyLog } from './logEdits'
import { findMember } from './members'

function visitRow(data: MerchantData, orders: Order[]) {
  const { ChargeDay, MemberID, StoreID, CreateDate } = orders.at(-1)!
  const amounts = orders.map((order) => amountsOf(data, order))
  // A repayment that still waits for the customer's phone has not been received.
  const owed = sum(...orders.flatMap((order) => order.lines.map((line) => arrearsOf(data, order, line).left)))
  return {
    ChargeDay,
    MemberID,
    StoreDesc: data.stores.find((store) => store.StoreID === StoreID)?.StoreDesc ?? '',
    CreateDate: CreateDate.slice(0, 16),
    SalePrice: sum(...amounts.map(({ SalePrice }) => SalePrice)),
    CardAmount: sum(...amounts.map(({ CardAmount }) => CardAmount)),
    CashAmount: sum(...amounts.map(({ CashAmount }) => CashAmount), owed),
    Arrears: owed,
    SignaturePicUrl: orders.findLast((order) => order.SignaturePicUrl)?.SignaturePicUrl ?? '',
  }
}

const lineRows = (data: MerchantData, order: Order) =>
  order.lines.map((line) => {
    const row = lineRow(data, order, line)
    const namesCard = line.CardID && row.CardDesc !== line.RelContentName
    return { ...row, CardDesc: namesCard ? row.CardDesc : '', Arrears: arrearsOf(data, order, line).left }
  })

const shareRows = (data: MerchantData, order: Order) =>
  order.lines
    .flatMap((line) => creditRows(data, order, line))
    .map((credit) => ({
      ...credit,
      ...(credit.IsAssign && {
        WorkCommission: credit.AssignWorkCommission,
        WorkCommissionType: credit.AssignWorkCommissionType,
      }),
    }))

function serviceLogRows(data: MerchantData, caller: Caller, orders: Order[]) {
  const { MemberID, ChargeDay } = orders[0]!
  const services = orders.flatMap(({ lines }) => lines).filter(({ Type }) => SERVICE_LINES.includes(Type))
  return data.serviceLogs
    .filter((log) => log.MemberID === MemberID && log.ChargeDay === ChargeDay)
    .map((log) => ({
      ...log,
      CreateDate: log.CreateDate.slice(0, 16),
      EmployeeName: employeeName(data, log.EmployeeID),
      RelContentDescAll: [...new Set(services.map(({ RelContentName }) => RelContentName))].join(', '),
      CanModify: Number(mayModifyLog(data, caller, log, log.CreateDate)),
    }))
}

/** Follow-ups that are done or due. Those still to come have nothing to tell. */
function trackLogRows(data: MerchantData, caller: Caller, { PaperNO, ChargeDay, lines }: Order) {
  const day = today(caller.store)
  return data.followUps
    .filter((log) => log.PaperNO === PaperNO && (log.FinishDate || log.TrackDate <= day))
    .map((log) => {
      const line = lines.find(({ Idx }) => Idx === log.OrderIdx)!
      return {
        ...log,
        RowID: [PaperNO, line.Idx, log.TrackDate].join('-'),
        ChargeDay,
        RelPaperNO: PaperNO,
        Idx: line.Idx,
        RelContentID: line.RelContentID,
        RelContentDesc: line.RelContentName,
        Type: line.Type,
        FinishDate: log.FinishDate.slice(0, 16),
        EmpUserName: employeeName(data, log.EmployeeID),
        CanModify: Number(mayModifyLog(data, caller, log, log.FinishDate)),
      }
    })
}

/** `start` and `length` count visits. The other sets hold all that belongs to those visits. */
answerObject<HistoryPage>('App_MemberOrderList_v3', 'staff', (parameters, data, caller) => {
  const { MemberID } = findMember(data, parameters.MemberID)
  const own = data.orders.filter((order) => order.MemberID === MemberID && order.Tag !== ORDER.cancelled)
  const latestFirst = visitsOf(own).sort(([a], [b]) => b!.ChargeDay.localeCompare(a!.ChargeDay))
  const visits = takePage(parameters, latestFirst)
  return {
    $1: visits.map((orders) => visitRow(data, orders)),
    $2: visits.flat().flatMap((order) => lineRows(data, order)),
    $3: visits.flat().flatMap((order) => shareRows(data, order)),
    $4: visits.flatMap((orders) => serviceLogRows(data, caller, orders)),
    $5: visits.flat().flatMap((order) => trackLogRows(data, caller, order)),
  }
})
