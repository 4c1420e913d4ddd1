import { isSame } from '../filters'
import { numberOf, sentOf } from '../forms'
import type { MerchantData } from '../model'
import { newID, newPaperNO } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { requireRight, rightsOf } from '../staff/rights'
import { businessDay, storeTime } from '../storeTime'
import { findMember } from './members'

answerQuery('MemberGradeStd', (_parameters, { memberGrades }) => memberGrades)

answerObject('MemberNOEnabled', (_parameters, data) => ({
  MemberNOEnabled: Number(settingOf(data, 'MemberNOEnabled')),
  MemberMobileEnabled: Number(settingOf(data, 'MemberMobileEnabled')),
}))

/** A number or card belongs to one member only. */
function refuseTaken({ members }: MerchantData, field: 'Mobile' | 'MemberNO', value: unknown, MemberID?: string) {
  const taken = value && members.some((member) => isSame(member[field], value) && member.MemberID !== MemberID)
  if (taken) throw new Refusal(`Another member has the number ${value}.`)
}

answerPost('App_V2MemberAdd', (form, data, { employee }) => {
  if (numberOf(form.DebitAmount)) throw new Refusal('The demo backend opens no card with a new member yet.')
  const { MemberNO = '', UserName = '', Mobile = '', Mail = '', Birth = '', GradeNO = '', PlateNum = '' } = form
  refuseTaken(data, 'Mobile', Mobile)
  refuseTaken(data, 'MemberNO', MemberNO)
  const store = findStore(data, form.StoreID)
  const CreateDate = storeTime(store)
  const MemberID = newID(data, 'M')
  data.members.push({
    MemberID,
    PaperNO: '',
    UserName,
    NickName: '',
    Mobile,
    MemberNO,
    Mail,
    Birth,
    HeadimgUrl: '',
    Subscribe: 0,
    StoreID: store.StoreID,
    EmployeeID: employee.EmployeeID,
    GradeNO,
    GradeBegDate: '',
    GradeEndDate: '',
    Points: 0,
    Memo: '',
    ChargeDay: businessDay(CreateDate, store),
    CreateDate,
    plates: PlateNum ? [PlateNum] : [],
  })
  return { MemberID, UserName, OrderPaperNO: '', LastDebitCardID: '', MemberConsume: rightsOf(employee).MemberConsume }
})

// The hub changes the points alone, the editor all the rest; the owner's id comes as `EmpUserName`.
answerPost('APP_MemberModify', (form, data, caller) => {
  const member = findMember(data, form.MemberID)
  if (form.Points !== undefined) {
    if (form.Points === '' || !Number.isFinite(Number(form.Points))) throw new Refusal('Please enter a number.')
    member.Points = Number(form.Points)
    return
  }
  requireRight(caller, 'ModifyMemberInfo')
  refuseTaken(data, 'Mobile', form.Mobile, member.MemberID)
  refuseTaken(data, 'MemberNO', form.MemberNO, member.MemberID)
  const EmployeeID = form.EmpUserName ?? member.EmployeeID
  Object.assign(member, sentOf(form, ['UserName', 'Mobile', 'Mail', 'StoreID', 'MemberNO', 'Memo']), { EmployeeID })
})

answerPost('App_V2ModifyMember', (form, data, caller) => {
  const member = findMember(data, form.MemberID)
  if (form.Birth !== undefined) requireRight(caller, 'ModifyMemberInfo')
  if (form.GradeNO !== undefined) requireRight(caller, 'ModifyMemberGrade')
  Object.assign(member, sentOf(form, ['Birth', 'GradeNO', 'GradeBegDate', 'GradeEndDate', 'NickName']))
})

answerPost('MemberPaperGen', ({ MemberID }, data, { store }) => {
  const member = findMember(data, MemberID)
  member.PaperNO ||= newPaperNO(data, storeTime(store))
  return { OrderPaperNO: member.PaperNO }
})
