import { rightsOf, type Need } from '../access'
import { isSame } from '../filters'
import { numberOf, sentOf } from '../forms'
import type { MerchantData } from '../model'
import { newID, newPaperNO } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { businessDay, storeTime } from '../storeTime'
import { findMember } from './members'

answerQuery('MemberGradeStd', 'staff', (_parameters, { memberGrades }) => memberGrades)

answerObject('MemberNOEnabled', 'staff', (_parameters, data) => ({
  MemberNOEnabled: Number(settingOf(data, 'MemberNOEnabled')),
  MemberMobileEnabled: Number(settingOf(data, 'MemberMobileEnabled')),
}))

/** A number or card belongs to one member only. */
function refuseTaken({ members }: MerchantData, field: 'Mobile' | 'MemberNO', value: unknown, MemberID?: string) {
  const taken = value && members.some((member) => isSame(member[field], value) && member.MemberID !== MemberID)
  if (taken) throw new Refusal(`Another member has the number ${value}.`)
}

answerPost('App_V2MemberAdd', { needs: 'staff', anyStore: true }, (form, data, { employee }) => {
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

const toEditMember = ({ Points }: Parameters): Need[] => (Points === undefined ? ['ModifyMemberInfo'] : [])

// The hub changes the points alone, the editor all the rest; the owner's id comes as `EmpUserName`.
answerPost('APP_MemberModify', { needs: toEditMember, anyStore: true }, (form, data) => {
  const member = findMember(data, form.MemberID)
  if (form.Points !== undefined) {
    if (form.Points === '' || !Number.isFinite(Number(form.Points))) throw new Refusal('Please enter a number.')
    member.Points = Number(form.Points)
    return
  }
  refuseTaken(data, 'Mobile', form.Mobile, member.MemberID)
  refuseTaken(data, 'MemberNO', form.MemberNO, member.MemberID)
  const EmployeeID = form.EmpUserName ?? member.EmployeeID
  Object.assign(member, sentOf(form, ['UserName', 'Mobile', 'Mail', 'StoreID', 'MemberNO', 'Memo']), { EmployeeID })
})

function toEditDetails({ Birth, GradeNO, GradeBegDate, GradeEndDate }: Parameters) {
  const needs: Need[] = []
  if (Birth !== undefined) needs.push('ModifyMemberInfo')
  if ([GradeNO, GradeBegDate, GradeEndDate].some((field) => field !== undefined)) needs.push('ModifyMemberGrade')
  return needs
}

answerPost('App_V2ModifyMember', toEditDetails, (form, data) => {
  const member = findMember(data, form.MemberID)
  Object.assign(member, sentOf(form, ['Birth', 'GradeNO', 'GradeBegDate', 'GradeEndDate', 'NickName']))
})

answerPost('MemberPaperGen', 'staff', ({ MemberID }, data, { store }) => {
  const member = findMember(data, MemberID)
  member.PaperNO ||= newPaperNO(data, storeTime(store))
  return { OrderPaperNO: member.PaperNO }
})
