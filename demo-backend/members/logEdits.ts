/*
 * Lists a member's service logs and lets staff change service logs and follow-ups. Both edits take
 * the same path: find the record, ask mayModifyLog, then copy the permitted fields. Anything not
 * found or no longer open to change is refused before a field is touched.
 */
import type { ServiceLog, ServiceLogForm, TrackLogForm } from '@/members/logs/logs'
import { isManager, worksIn } from '../access'
import { isSame } from '../filters'
import { sentOf } from '../forms'
import { SERVICE_LINES } from '../ledger/sales'
import { ORDER, type MerchantData } from '../model'
import { customerOf } from '../orders/rows'
import { answerPost, answerQuery, Refusal, type Caller } from '../server'
import { settingOf } from '../settings/settings'
import { findEmployee } from '../staff/employees'
import { daysBetween, today } from '../storeTime'

type Log = { EmployeeID: string; StoreID: string }

/** Its writer and the store's managers may change a log, for as many days after `written` as the merchant allows. */
export function mayModifyLog(data: MerchantData, { employee, store }: Caller, log: Log, written: string) {
  const isEntitled = log.EmployeeID === employee.EmployeeID || (isManager(employee) && worksIn(employee, log.StoreID))
  const days = Number(settingOf(data, 'ServiceLogModifyDays'))
  // The day of writing counts as 0, so with 7 days allowed a log from a week ago can still be
  // changed. An empty `written` locks the log.
  return isEntitled && !!written && daysBetween(written.slice(0, 10), today(store)) <= days
}

const LOCKED = 'You cannot change this log.'

answerQuery<ServiceLog>('App_V2MemberServiceLog', 'staff', ({ MemberID }, data, { employee }) => {
  const orders = data.orders.filter((order) => isSame(order.MemberID, MemberID))
  return data.serviceLogs
    .filter((log) => isSame(log.MemberID, MemberID))
    .sort((a, b) => b.ChargeDay.localeCompare(a.ChargeDay))
    .flatMap((log) => {
      const visit = orders.filter(({ ChargeDay }) => ChargeDay === log.ChargeDay)
      // The customer's details are taken from an order, so a log without one on its day is left
      // out.
      if (!visit[0]) return []
      // Unpaid orders still make the visit, but only paid ones contribute service names.
      const services = visit
        .flatMap(({ Tag, lines }) => (Tag === ORDER.paid ? lines : []))
        .filter(({ Type }) => SERVICE_LINES.includes(Type))
      return {
        ...log,
        ...customerOf(data, visit[0], employee),
        EmployeeName: findEmployee(data, log.EmployeeID).UserName,
        RelContentDescAll: [...new Set(services.map(({ RelContentName }) => RelContentName))].join(', '),
      }
    })
})

answerPost<ServiceLogForm>('APP_MemberServiceLogModify', 'staff', (form, data, caller) => {
  const log = data.serviceLogs.find((log) => isSame(log.MemberID, form.MemberID) && log.ChargeDay === form.ChargeDay)
  if (!log) throw new Refusal('This visit has no service log.')
  if (!mayModifyLog(data, caller, log, log.CreateDate)) throw new Refusal(LOCKED)
  // EmployeeID, StoreID and CreateDate are not among the fields, because mayModifyLog decides by
  // them.
  Object.assign(log, sentOf(form, ['Memo', 'BeforePic', 'AfterPic']))
})

answerPost<TrackLogForm>('APP_MemberTrackLogModify', 'staff', (form, data, caller) => {
  const log = data.followUps.find(
    ({ PaperNO, OrderIdx, TrackDate }) =>
      isSame(PaperNO, form.RelPaperNO) && isSame(OrderIdx, form.Idx) && TrackDate === form.TrackDate,
  )
  if (!log) throw new Refusal('This follow-up is not known.')
  // Time runs from when the follow-up was finished, so one without a FinishDate cannot be changed
  // here.
  if (!mayModifyLog(data, caller, log, log.FinishDate)) throw new Refusal(LOCKED)
  Object.assign(log, sentOf(form, ['TrackMemo', 'Pic']))
})
