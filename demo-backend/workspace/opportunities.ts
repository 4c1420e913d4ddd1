/*
 * Answers the requests that read, create and change a single opportunity, and those that maintain
 * the opportunity types. An opportunity holds the RowIDs of its types, and its memos and
 * stageDates are arrays whose position is the number of the stage. Changes go through
 * findToChange, which settles the caller's right before anything is written, then alter the stored
 * object and set LastUpdateDate. Requests that ask for a state already reached return early and
 * leave that date alone, so a repeat does not look like new work. A type can be deleted once no
 * opportunity refers to it.
 */
import type { MemberRecord } from '@/controls/members/members'
import type { OpportunityTypeRecord, TypeChange } from '@/controls/opportunities/opportunities'
import type {
  NewOpportunity,
  OpportunityChange,
  OpportunityDetail,
  TaskChange,
} from '@/workspace/opportunities/opportunities'
import { STAGES } from '@/workspace/opportunities/stages'
import { requireStore } from '../access'
import { cents } from '../amounts'
import { isSame } from '../filters'
import { findMember, listMembers } from '../members/members'
import { opportunityRow } from '../members/opportunities'
import { OPPORTUNITY, type MerchantData, type Opportunity } from '../model'
import { newID, newPaperNO } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { employeeName } from '../staff/names'
import { storeTime } from '../storeTime'

type Stage = Opportunity['StatusType']

const { discovery, paving, mature, won, lost, cancelled } = OPPORTUNITY
const FIRST_STAGES: Stage[] = [discovery, paving, mature, won, lost]
/**
 * A stage without an entry has no next one. Cancelled is missing here because App_V2OppModify adds
 * it for whatever stage is current.
 */
const NEXT_STAGES: Partial<Record<Stage, Stage[]>> = {
  [discovery]: [paving],
  [paving]: [mature],
  [mature]: [won, lost],
}
const OWN_TYPE = 2

function findOpportunity({ opportunities }: MerchantData, PaperNO: unknown) {
  const found = opportunities.find((item) => isSame(item.PaperNO, PaperNO))
  if (!found) throw new Refusal('This opportunity does not exist.')
  return found
}

/** Everybody may read an opportunity from its member's page. Only its employee and the staff of its store change it. */
function findToChange(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const found = findOpportunity(data, PaperNO)
  if (found.EmployeeID !== caller.employee.EmployeeID) requireStore(caller, found)
  return found
}

function findType({ opportunityTypes }: MerchantData, id: unknown) {
  const found = opportunityTypes.find(({ RowID }) => isSame(RowID, id))
  if (!found) throw new Refusal('This opportunity type does not exist.')
  return found
}

/**
 * An empty text or null turns into 0 and passes, so adding an opportunity needs its own check for
 * more than 0, while a change may set 0. A missing amount or a word becomes NaN and is refused.
 */
function estimateOf(sent: unknown) {
  if (!Number.isFinite(Number(sent))) throw new Refusal('The estimated amount must be a number.')
  return cents(Number(sent))
}

const isInUse = ({ opportunities }: MerchantData, id: string) => opportunities.some(({ types }) => types.includes(id))

answerObject<OpportunityDetail>('App_V2OpportunityOrder', 'staff', ({ PaperNO }, data, caller) => {
  const opportunity = findOpportunity(data, PaperNO)
  const { StatusType, EmployeeID, memos, stageDates, checks } = opportunity
  const [Status0Date, Status1Date, Status2Date] = stageDates
  // Turns the array of memos into one field per stage, named by the memo entry of STAGES at the
  // same position.
  return {
    ...opportunityRow(data, caller, opportunity),
    ...Object.fromEntries(STAGES.map(({ memo }, stage) => [memo, memos[stage]])),
    StatusType,
    EmpUserName: employeeName(data, EmployeeID),
    Status0Date,
    Status1Date,
    Status2Date,
    $1: checks,
  }
})

answerQuery<MemberRecord>('App_V2OpportunityMemberSelect', 'staff', ({ Mobile }, data, caller) =>
  listMembers(data, caller, { Keyword: Mobile }),
)

answerPost<NewOpportunity>('App_V2OpportunityMemberAdd', 'staff', (form, data, { employee, store }) => {
  const { MemberID } = findMember(data, form.MemberID)
  // Looks up each type, so one unknown id refuses the request before anything is stored.
  const types = (form.OPPTypeNO ?? []).map((id) => findType(data, id).RowID)
  // Gives the stage constant instead of the sent value, which may be a text. The check below
  // compares with undefined because the first stage is 0, which counts as false.
  const StatusType = FIRST_STAGES.find((stage) => isSame(stage, form.StatusType))
  const EstimatedAmount = estimateOf(form.EstimatedAmount)
  if (!types.length || StatusType === undefined || EstimatedAmount <= 0) {
    throw new Refusal('An opportunity needs a type, a stage and an estimated amount.')
  }
  const now = storeTime(store)
  // A start at paving gives the dates '', now, ''. One that starts as won or lost has three empty
  // dates.
  data.opportunities.push({
    PaperNO: newPaperNO(data, now),
    MemberID,
    StoreID: store.StoreID,
    EmployeeID: employee.EmployeeID,
    types,
    StatusType,
    EstimatedAmount,
    memos: STAGES.map(() => ''),
    stageDates: [discovery, paving, mature].map((stage) => (stage === StatusType ? now : '')),
    checks: [],
    CreateDate: now,
    LastUpdateDate: now,
  })
})

answerPost<OpportunityChange>('App_V2OppModify', 'staff', (form, data, caller) => {
  const opportunity = findToChange(data, caller, form.PaperNO)
  const now = storeTime(caller.store)
  // One request makes one kind of change: a stage goes before an amount, and notes are read when
  // neither is sent.
  if (form.StatusType !== undefined) {
    if (isSame(opportunity.StatusType, form.StatusType)) return // another phone, or this one, has done it
    // From stage 2 this allows 3, 4 and 10, and from the closed stage 3 just 10.
    const allowed = [...(NEXT_STAGES[opportunity.StatusType] ?? []), cancelled]
    const next = allowed.find((stage) => isSame(stage, form.StatusType))
    if (next === undefined) throw new Refusal('This opportunity is at another stage by now.')
    opportunity.StatusType = next
    // The dates cover the three open stages, so closing or cancelling records none.
    if (next <= mature) opportunity.stageDates[next] = now
  } else if (form.EstimatedAmount !== undefined) {
    if (opportunity.StatusType > mature) throw new Refusal('This opportunity is closed.')
    opportunity.EstimatedAmount = estimateOf(form.EstimatedAmount)
  } else {
    // A note that was not sent keeps its text, so two people can write different notes. An empty
    // text is neither null nor undefined, and therefore clears its note.
    opportunity.memos = STAGES.map(({ memo }, stage) => String(form[memo] ?? opportunity.memos[stage]))
  }
  opportunity.LastUpdateDate = now
})

answerPost<TaskChange>('App_V2OppChangeCheck', 'staff', (form, data, caller) => {
  const opportunity = findToChange(data, caller, form.PaperNO)
  const { StatusType, checks } = opportunity
  const CheckIndex = Number(form.CheckIndex)
  // Ticks belong to a stage. A page that still shows the previous one would otherwise tick the
  // task at the same position of the new stage.
  if (!isSame(StatusType, form.StatusType)) throw new Refusal('This opportunity is at another stage by now.')
  // Also catches an index that is no number, and a stage without an entry in STAGES.
  if (!STAGES[StatusType as number]?.tasks[CheckIndex]) throw new Refusal('This task does not exist.')
  const now = storeTime(caller.store)
  // The task was ticked if taking it out shortens the list. With ticks on 0 and 2, task 2 leaves
  // one of two, so asking for IsCheck 1 finds it done and returns.
  const others = checks.filter((check) => check.StatusType !== StatusType || check.CheckIndex !== CheckIndex)
  const isTicked = others.length < checks.length
  // An older app sends no state: its tap turns the task round.
  if (form.IsCheck !== undefined && isTicked === isSame(form.IsCheck, 1)) return
  // What gets this far needs turning round, so the present state alone decides between removing
  // and adding.
  opportunity.checks = isTicked ? others : [...checks, { StatusType, CheckIndex, CreateDate: now }]
  opportunity.LastUpdateDate = now
})

// Reports HasDel as 1 for a type in use, matching the refusal to delete it, without changing the
// stored flag.
answerQuery<OpportunityTypeRecord>('App_V2OpportunityType', 'staff', (_parameters, data) =>
  data.opportunityTypes.map((type) => ({ ...type, HasDel: isInUse(data, type.RowID) ? 1 : type.HasDel })),
)

/**
 * The name is compared after trimming. With ownID, a type that is renamed does not clash with
 * itself, so saving it unchanged works.
 */
function freeName({ opportunityTypes }: MerchantData, sent: unknown, ownID?: string) {
  const name = String(sent ?? '').trim()
  if (!name) throw new Refusal('Enter a name.')
  if (opportunityTypes.some(({ RowID, TypeDesc }) => TypeDesc === name && RowID !== ownID)) {
    throw new Refusal('A type of this name exists already.')
  }
  return name
}

answerPost<TypeChange>('App_V2OpportunityTypeM', 'staff', (form, data) => {
  if (form.UpdateFlag === 'I') {
    const TypeDesc = freeName(data, form.OPPTypeDesc)
    data.opportunityTypes.push({ RowID: newID(data, 'J'), TypeDesc, Type: OWN_TYPE, HasDel: 0 })
    return
  }
  // Beyond this point U renames, and any other flag is taken as a deletion.
  const type = findType(data, form.OPPTypeNO)
  if (type.Type !== OWN_TYPE) throw new Refusal('A built-in type cannot be changed.')
  if (form.UpdateFlag === 'U') type.TypeDesc = freeName(data, form.OPPTypeDesc, type.RowID)
  else if (type.HasDel || isInUse(data, type.RowID)) throw new Refusal('This type is in use.')
  else data.opportunityTypes = data.opportunityTypes.filter((other) => other !== type)
})
