import type {
  AddedMember,
  FormSettings,
  Grade,
  NewMember,
  StoredGrade,
  StoredProfile,
} from '@/members/profile/memberRecord'
import { requireStore, rightsOf, type Need } from '../access'
import { sum } from '../amounts'
import { setPlates } from '../carCare/vehicles'
import { isSame } from '../filters'
import { numberOf, sentOf } from '../forms'
import { total } from '../ledger/draft'
import type { MerchantData } from '../model'
import { newID, newPaperNO } from '../numbers'
import { paymentsOf } from '../sales/posted'
import { sellQuickTopUp } from '../sales/quickCard'
import { answerObject, answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { findEmployee } from '../staff/employees'
import { businessDay, storeTime } from '../storeTime'
import { findMember } from './members'

answerQuery<Grade>('MemberGradeStd', 'staff', (_parameters, { memberGrades }) => memberGrades)

const formSettingsOf = (data: MerchantData): FormSettings => ({
  MemberNOEnabled: Number(settingOf(data, 'MemberNOEnabled')),
  MemberMobileEnabled: Number(settingOf(data, 'MemberMobileEnabled')),
})

answerObject('MemberNOEnabled', 'staff', (_parameters, data) => formSettingsOf(data))

// The number is not masked here, since the form sends it back.
answerObject<StoredProfile>('APP_V2MemberModify', 'ModifyMemberInfo', ({ MemberID }, data) => {
  const { MemberNO, UserName, Mobile, Mail, StoreID, EmployeeID, Memo } = findMember(data, MemberID)
  const owner = EmployeeID ? findEmployee(data, EmployeeID) : undefined
  return {
    ...{ MemberNO, UserName, Mobile, Mail, StoreID, EmployeeID, Memo },
    ...formSettingsOf(data),
    StoreDesc: findStore(data, StoreID).StoreDesc,
    EmpUserName: owner?.UserName ?? '',
    EmpStoreDesc: owner ? findStore(data, owner.StoreID).StoreDesc : '',
    $1: data.stores.map(({ StoreID, StoreDesc }) => ({ StoreID, StoreDesc })),
    $2: data.employees
      .filter(({ Tag }) => !Tag)
      .map(({ StoreID, EmployeeID, UserName }) => ({ StoreID, EmployeeID, UserName })),
  }
})

answerObject<StoredGrade>('APP_V2MemberDetailGrade', 'ModifyMemberGrade', ({ MemberID }, data) => {
  const { GradeNO, GradeBegDate, GradeEndDate } = findMember(data, MemberID)
  const GradeDesc = data.memberGrades.find((grade) => grade.GradeNO === GradeNO)?.GradeDesc ?? ''
  return { GradeNO, GradeDesc, GradeBegDate, GradeEndDate, $1: data.memberGrades }
})

function refuseUnknownGrade({ memberGrades }: MerchantData, GradeNO: unknown) {
  const isKnown = !GradeNO || memberGrades.some((grade) => isSame(grade.GradeNO, GradeNO))
  if (!isKnown) throw new Refusal('This grade is not known.')
}

/** A number or card belongs to one member only. */
function refuseTaken({ members }: MerchantData, field: 'Mobile' | 'MemberNO', value: unknown, MemberID?: string) {
  const taken = value && members.some((member) => isSame(member[field], value) && member.MemberID !== MemberID)
  if (taken) throw new Refusal(`Another member has the number ${value}.`)
}

/** Books the top-up that comes with a new member, if there is one. */
function sellOpeningTopUp(form: NewMember, MemberID: string, data: MerchantData, caller: Caller) {
  if (numberOf(form.DebitAmount)) {
    requireStore(caller, form)
    return sellQuickTopUp({ ...form, MemberID, Amount: form.DebitAmount }, data, caller)
  }
  const paid = total(paymentsOf(form, { XianJin: form.xianjin, QRCode: form.qrcode }))
  if (paid) throw new Refusal('There is a payment, but no top-up.')
  return { OrderPaperNO: '', LastDebitCardID: '' }
}

const toAddMember = ({ DebitAmount }: Parameters): Need[] => (numberOf(DebitAmount) ? ['MemberConsume'] : [])

answerPost<NewMember, AddedMember>('App_V2MemberAdd', { needs: toAddMember, anyStore: true }, (form, data, caller) => {
  const { employee } = caller
  const { MemberNO = '', UserName = '', Mobile = '', Mail = '', Birth = '', GradeNO = '', PlateNum = '' } = form
  refuseTaken(data, 'Mobile', Mobile)
  refuseTaken(data, 'MemberNO', MemberNO)
  refuseUnknownGrade(data, GradeNO)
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
    GradeNO: String(GradeNO),
    GradeBegDate: '',
    GradeEndDate: '',
    Points: 0,
    PointsByHand: 0,
    Memo: '',
    ChargeDay: businessDay(CreateDate, store),
    CreateDate,
    plates: [],
  })
  try {
    const sold = sellOpeningTopUp(form, MemberID, data, caller)
    if (PlateNum) setPlates(data, findMember(data, MemberID), [PlateNum])
    return { MemberID, UserName, ...sold, MemberConsume: rightsOf(employee).MemberConsume }
  } catch (refusal) {
    data.members.pop() // a refused top-up must not leave its member behind
    throw refusal
  }
})

const toEditMember = ({ Points }: Parameters): Need[] => (Points === undefined ? ['ModifyMemberInfo'] : [])

// The hub changes the points alone, the editor all the rest; the owner's id comes as `EmpUserName`.
answerPost('APP_MemberModify', { needs: toEditMember, anyStore: true }, (form, data) => {
  const member = findMember(data, form.MemberID)
  if (form.Points !== undefined) {
    if (form.Points === '' || !Number.isFinite(Number(form.Points))) throw new Refusal('Please enter a number.')
    member.PointsByHand = sum(member.PointsByHand, Number(form.Points), -member.Points)
    member.Points = Number(form.Points)
    return
  }
  refuseTaken(data, 'Mobile', form.Mobile, member.MemberID)
  refuseTaken(data, 'MemberNO', form.MemberNO, member.MemberID)
  const { EmployeeID } = form.EmpUserName === undefined ? member : findEmployee(data, form.EmpUserName)
  const { StoreID } = findStore(data, form.StoreID ?? member.StoreID)
  Object.assign(member, sentOf(form, ['UserName', 'Mobile', 'Mail', 'MemberNO', 'Memo']), { EmployeeID, StoreID })
})

function toEditDetails({ Birth, GradeNO, GradeBegDate, GradeEndDate }: Parameters) {
  const needs: Need[] = []
  if (Birth !== undefined) needs.push('ModifyMemberInfo')
  if ([GradeNO, GradeBegDate, GradeEndDate].some((field) => field !== undefined)) needs.push('ModifyMemberGrade')
  return needs
}

answerPost('App_V2ModifyMember', toEditDetails, (form, data) => {
  const member = findMember(data, form.MemberID)
  refuseUnknownGrade(data, form.GradeNO)
  Object.assign(member, sentOf(form, ['Birth', 'GradeNO', 'GradeBegDate', 'GradeEndDate', 'NickName']))
})

answerPost('MemberPaperGen', 'staff', ({ MemberID }, data, { store }) => {
  const member = findMember(data, MemberID)
  member.PaperNO ||= newPaperNO(data, storeTime(store))
  return { OrderPaperNO: member.PaperNO }
})
