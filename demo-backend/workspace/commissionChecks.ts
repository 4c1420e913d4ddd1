import type { CheckRow, CommissionCheck as CheckRecord } from '@/workspace/commission/commissionChecks'
import { isManager, worksIn } from '../access'
import { sum } from '../amounts'
import { isSame } from '../filters'
import { awaitsAnswer } from '../ledger/duties'
import { ORDER, type CommissionCheck, type Credit, type Employee, type MerchantData } from '../model'
import { findLine, rowOf } from '../orders/commission'
import { customerOf } from '../orders/rows'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'
import { findEmployee } from '../staff/employees'
import { wordsOf } from '../words'

const ANSWER = { pending: 0, agreed: 2, disagreed: 3 } as const

/** An employee who works at two stations of a line has two entries. */
const answersOf = ({ answers }: CommissionCheck, { EmployeeID }: Employee) =>
  answers.filter((answer) => answer.EmployeeID === EmployeeID)

const isVoided = (data: MerchantData, { RelPaperNO, OrderIdx }: CommissionCheck) =>
  findLine(data, RelPaperNO, OrderIdx).order.Tag === ORDER.cancelled

/** The checks that concern the user, and for a manager all those of their stores. */
const checksFor = (data: MerchantData, user: Employee) =>
  data.commissionChecks.filter(
    (check) =>
      answersOf(check, user).length ||
      (isManager(user) && worksIn(user, findLine(data, check.RelPaperNO, check.OrderIdx).order.StoreID)),
  )

function findCheck(data: MerchantData, user: Employee, PaperNO: unknown) {
  const check = checksFor(data, user).find((check) => isSame(check.PaperNO, PaperNO))
  if (!check) throw new Refusal('This change is not known.')
  return check
}

/** Adds credits up. A share has the kind of the first credit with an amount, and cash is never added to performance. */
function figuresOf(credits: Credit[]) {
  const rows = credits.map(rowOf)
  function share(field: 'SaleCommission' | 'WorkCommission') {
    const kind = rows.find((row) => row[field])?.[`${field}Type`] ?? 0
    return { kind, amount: sum(...rows.filter((row) => row[`${field}Type`] === kind).map((row) => row[field])) }
  }
  const [sale, work] = [share('SaleCommission'), share('WorkCommission')]
  return {
    SaleCommissionType: sale.kind,
    SaleCommission: sale.amount,
    WorkCommissionType: work.kind,
    WorkCommission: work.amount,
    ExtWorkCommission: sum(...rows.map(({ ExtWorkCommission }) => ExtWorkCommission)),
  }
}

function headOf(data: MerchantData, { PaperNO, CreateDate, RelPaperNO, OrderIdx, answers }: CommissionCheck) {
  const { order, line } = findLine(data, RelPaperNO, OrderIdx)
  const { UserName, NonMemberUserName } = customerOf(data, order)
  return {
    PaperNO,
    CreateDate,
    MemberName: UserName || NonMemberUserName,
    RelContentName: line.RelContentName,
    SalePrice: line.SalePrice,
    ...figuresOf(answers.filter(({ UpdateFlag }) => UpdateFlag !== 'D')),
  }
}

function checkRow(data: MerchantData, check: CommissionCheck, user: Employee): CheckRow {
  const text = wordsOf(data)
  const answers = [...new Map(check.answers.map((answer) => [answer.EmployeeID, answer])).values()]
  const agreed = answers.filter(({ Tag }) => Tag === ANSWER.agreed)
  const disagreed = answers.filter(({ Tag }) => Tag === ANSWER.disagreed)

  function state() {
    if (isVoided(data, check)) return text('已撤单', 'Voided')
    if (awaitsAnswer(data, check, user.EmployeeID)) return text('待我确认', 'Your turn')
    if (disagreed.length) return text('有异议', 'Disputed')
    return agreed.length === answers.length ? text('已同意', 'Agreed') : text('待确认', 'Pending')
  }

  return {
    ...headOf(data, check),
    Users: answers.length,
    Agree: agreed.length,
    DisagreeUser: disagreed.map(({ EmployeeID }) => findEmployee(data, EmployeeID).UserName).join(text('、', ', ')),
    TagDesc: state(),
  }
}

answerQuery<CheckRow>('App_V2CommissionCheck', 'staff', (_parameters, data, { employee }) =>
  checksFor(data, employee)
    .map((check) => checkRow(data, check, employee))
    .reverse(),
)

answerObject<CheckRecord>('App_V2CommissionCheck', 'staff', ({ PaperNO }, data, { employee }) => {
  const check = findCheck(data, employee, PaperNO)
  return {
    ...headOf(data, check),
    IsCheck: awaitsAnswer(data, check, employee.EmployeeID) ? 0 : 1,
    $1: check.answers.map((answer) => ({
      ...figuresOf([answer]),
      EmployeeName: findEmployee(data, answer.EmployeeID).UserName,
      UpdateFlag: answer.UpdateFlag,
      Tag: answer.Tag,
    })),
  }
})

// Giving the same answer again succeeds, since that is the retry after a lost reply.
answerPost('App_V2CommissionCheck', 'staff', ({ PaperNO, Tag }, data, { employee }) => {
  const check = findCheck(data, employee, PaperNO)
  const own = answersOf(check, employee)
  if (!own.length) throw new Refusal('This change does not concern you.')
  if (isVoided(data, check)) throw new Refusal('This order was voided.')
  if (Tag !== ANSWER.agreed && Tag !== ANSWER.disagreed) throw new Refusal('This answer is not known.')
  if (own.some((answer) => answer.Tag !== ANSWER.pending && answer.Tag !== Tag)) {
    throw new Refusal('You have answered already.')
  }
  for (const answer of own) answer.Tag = Tag
})
