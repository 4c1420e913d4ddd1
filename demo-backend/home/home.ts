import { passes } from '../filters'
import { countedLines, figures, figuresOf, newMembers, type Scope } from '../ledger/figures'
import { RESERVATION, type MerchantData } from '../model'
import { scopeOf } from '../reports/grouping'
import { answerObject, type Caller, type Parameters } from '../server'

/** The signed-in employee's own work, in all stores. */
const ownScope = ({ BegDate, EndDate }: Parameters, { employee }: Caller): Scope => ({
  BegDate,
  EndDate,
  EmployeeID: employee.EmployeeID,
})

function ownFigures(data: MerchantData, scope: Scope) {
  const { MemberCount, NonMemberCount, ...own } = figures(data, scope)
  return { ...own, Member: MemberCount, NonMember: NonMemberCount }
}

answerObject('App_V2HomeR3Dos2', 'staff', (parameters, data, caller) => ownFigures(data, ownScope(parameters, caller)))

answerObject('App_V2HomeR3Dos', 'staff', (parameters, data, caller) => {
  const scope = ownScope(parameters, caller)
  const lines = countedLines(data, scope)
  const days = [...new Set(lines.map(({ ChargeDay }) => ChargeDay))].sort()
  return {
    ...ownFigures(data, scope),
    $1: days.map((day) => ({ ...figuresOf(lines.filter(({ ChargeDay }) => ChargeDay === day)), ChargeDay: day })),
  }
})

function storeFigures(parameters: Parameters, data: MerchantData, caller: Caller) {
  const scope = scopeOf(parameters, caller)
  return { ...figures(data, scope), NewMemberCount: newMembers(data, scope).length }
}

answerObject('App_V2HomeRole1Data', 'staff', storeFigures)
answerObject('App_V2HomeRole1Data_catering', 'staff', storeFigures)
answerObject('APP_V2DataStore', 'staff', storeFigures)

answerObject('APP_V2DataCustomer', 'staff', (parameters, data, caller) => {
  const { BegDate, EndDate, StoreID } = scopeOf(parameters, caller)
  const booked = data.reservations.filter(({ Tag, BegDate: begins, ...item }) => {
    const day = begins.slice(0, 10)
    return Tag !== RESERVATION.cancelled && passes(item.StoreID, StoreID) && day >= BegDate && day <= EndDate
  })
  return { ...storeFigures(parameters, data, caller), ReserveCount: booked.length }
})

answerObject('APP_V2DataEmployee', 'staff', (parameters, data, caller) => {
  const { Items, ConsumeTotalAmount, ...all } = storeFigures(parameters, data, caller)
  return { ...all, ConsumeItems: Items, DebitCardConsume: ConsumeTotalAmount }
})
