import type { MemberRecord } from '@/controls/members/members'
import type { PoolMember } from '@/members/lists/listedMembers'
import type { SaleMember } from '@/sales/counter/memberSales'
import { findsPerson, maskNumber, mobileFor, rightsOf } from '../access'
import { sum } from '../amounts'
import { isAll, isSame, passes } from '../filters'
import type { Member, MerchantData } from '../model'
import { answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { employeeName, isOnStaff } from '../staff/names'
import { addMonths, daysBetween, today } from '../storeTime'
import { lastSeen, rfmClass, visitsByMember, walletOf, type Visits } from './figures'

export function findMember({ members }: MerchantData, MemberID: unknown): Member {
  const member = members.find((member) => isSame(member.MemberID, MemberID))
  if (!member) throw new Refusal('This member is not known.')
  return member
}

/** The days until the next birthday, 0 on the day itself; nothing when the birthday is not known. */
function daysToBirthday({ Birth }: Member, day: string) {
  if (!Birth) return
  const year = Number(day.slice(0, 4))
  const birthdayIn = (year: number) => addMonths(Birth, (year - Number(Birth.slice(0, 4))) * 12)
  const next = birthdayIn(year) < day ? birthdayIn(year + 1) : birthdayIn(year)
  return daysBetween(day, next)
}

/** A member as lists show it, and as pickers hand it on. Who may not see numbers gets them masked everywhere. */
export function memberRow(data: MerchantData, { employee, store }: Caller, member: Member, visits?: Visits) {
  const day = today(store)
  const { ViewMobile, MemberConsume } = rightsOf(employee)
  const { cards, usableCards, usablePackages } = walletOf(data, member.MemberID, day)
  const { plates, ...fields } = member
  const pets = data.pets.filter(({ MemberID }) => MemberID === member.MemberID)
  const [lastPackage] = usablePackages.slice(-1)
  const [lastCard] = usableCards.slice(-1)
  return {
    ...fields,
    Mobile: mobileFor(employee, member.Mobile),
    Mobile2: maskNumber(member.Mobile),
    ViewMobile,
    MemberConsume,
    StoreDesc: data.stores.find(({ StoreID }) => StoreID === member.StoreID)?.StoreDesc ?? '',
    EmpUserName: employeeName(data, member.EmployeeID),
    GradeDesc: data.memberGrades.find(({ GradeNO }) => GradeNO === member.GradeNO)?.GradeDesc ?? '',
    BirthDay: member.Birth,
    NextBirthDay: daysToBirthday(member, day),
    PlateNum: plates.join(','),
    Pets: pets.map(({ PetName }) => PetName).join(','),
    DebitCard_Balance: sum(...cards.map(({ Amount }) => Amount)),
    CardsUsableTotal: usableCards.length + usablePackages.length,
    LastTimesID: lastPackage ? `${lastPackage.PaperNO}_${lastPackage.CardID}` : '',
    LastDebitCardID: lastCard ? `${lastCard.CardID}_${lastCard.CardIdx}` : '',
    Total_PayAmount: visits?.paid ?? 0,
    Day_Number: visits?.days.length ?? 0,
    LastDay_CreateDate: visits?.lastOrder.CreateDate ?? '',
    LastDay_NowDay: visits ? daysBetween(visits.days.at(-1)!, day) : 0,
  }
}

function hasCards(data: MerchantData, { MemberID }: Member, cardType: unknown, day: string) {
  if (isAll(cardType)) return true
  const { cards, packages, usableCards, usablePackages } = walletOf(data, MemberID, day)
  const usable = usableCards.length + usablePackages.length
  const states = {
    1: usable > 0,
    2: cards.length + packages.length > 0 && !usable,
    3: !cards.length && !packages.length,
    4: !cards.length,
    5: !packages.length,
  }
  return states[Number(cardType) as keyof typeof states]
}

/** The members that pass the filters of the search bar, who came last first. */
export function listMembers(
  data: MerchantData,
  caller: Caller,
  { Keyword, StoreID, birthday, cardType, toStoreType, tonStoreType, rfm }: Parameters,
  belongs: (member: Member, visits?: Visits) => boolean = () => true,
) {
  const day = today(caller.store)
  const visits = visitsByMember(data, day)
  const all = [...visits.values()]
  const lastDay = (member: Member) => lastSeen(visits, member)
  return data.members
    .filter((member) => {
      const { UserName, NickName, Mobile, MemberNO, plates } = member
      const visited = visits.get(member.MemberID)
      return (
        passes(member.StoreID, StoreID) &&
        belongs(member, visited) &&
        findsPerson(caller.employee, Keyword, [UserName, NickName, MemberNO, ...plates], Mobile) &&
        (isAll(birthday) || (daysToBirthday(member, day) ?? 31) <= 30) &&
        hasCards(data, member, cardType, day) &&
        (isAll(toStoreType) || lastDay(member) < addMonths(day, -Number(toStoreType))) &&
        (isAll(tonStoreType) || lastDay(member) >= addMonths(day, -12 * Number(tonStoreType))) &&
        (isAll(rfm) || rfmClass(visited, all, day) === rfm)
      )
    })
    .sort((a, b) => lastDay(b).localeCompare(lastDay(a)) || b.CreateDate.localeCompare(a.CreateDate))
    .map((member) => memberRow(data, caller, member, visits.get(member.MemberID)))
}

answerQuery<SaleMember>('App_V2AllMember', { needs: 'staff', anyStore: true }, (parameters, data, caller) =>
  listMembers(data, caller, parameters),
)

answerQuery<MemberRecord>('App_V2MineMember', { needs: 'staff', anyStore: true }, (parameters, data, caller) =>
  listMembers(data, caller, parameters, ({ EmployeeID }) => EmployeeID === caller.employee.EmployeeID),
)

// Nobody's members, for everybody.
answerQuery<PoolMember>('App_V2SeasMember', { needs: 'staff', anyStore: true }, (parameters, data, caller) =>
  listMembers(data, caller, parameters, ({ EmployeeID }) => !isOnStaff(data, EmployeeID)),
)
