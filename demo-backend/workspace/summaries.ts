/*
 * Keeps the daily summaries that employees write, and joins them with their work figures when they
 * are read. A post creates or changes the caller's summary of today in `data.workSummaries`, after
 * checking its texts against the merchant's captions. The two lists share `summariesOf` and differ
 * in whose summaries they pass to it. Figures are not stored but computed from the ledger at each
 * request, so they follow later changes there.
 */
import {
  fourTexts,
  TEXT_FIELDS,
  type Summary,
  type SummaryCaptions,
  type SummaryConfig,
  type SummaryTexts,
} from '@/workspace/summaries/summaryItems'
import { isManager, worksIn } from '../access'
import { sentOf } from '../forms'
import { countedLines, figuresOf, type CountedLine } from '../ledger/figures'
import type { Employee, MerchantData, SummaryCaption, WorkSummary } from '../model'
import { averageTransaction } from '../reports/employees'
import { answerObject, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { storeTime, today } from '../storeTime'
import { wordsOf } from '../words'

/** A merchant who has set nothing up gets one item. */
const captionsOf = (data: MerchantData): SummaryCaption[] =>
  data.summaryCaptions.length
    ? data.summaryCaptions
    : [{ Caption: wordsOf(data)('今日小结', 'Today'), Enabled: 1, MinLen: 0 }]

/**
 * Captions belong to text fields by position. Each field gives three entries: `Content` gives
 * `SummaryContent`, `SummaryContentEnabled` and `SummaryContentMinLen`. A field without a caption
 * at its position is disabled, with an empty caption and no minimum.
 */
const settingsOf = (data: MerchantData) =>
  Object.fromEntries(
    TEXT_FIELDS.flatMap((field, index) => {
      const { Caption = '', Enabled = 0, MinLen = 0 } = captionsOf(data)[index] ?? {}
      return [
        [`Summary${field}`, Caption],
        [`Summary${field}Enabled`, Enabled],
        [`Summary${field}MinLen`, MinLen],
      ]
    }),
  ) as Omit<SummaryConfig, '$1'>

/**
 * The day is that of the store's clock, so a new summary starts when the date changes there. The
 * result is the stored object itself, which lets a post change it in place.
 */
const writtenToday = ({ workSummaries }: MerchantData, { employee, store }: Caller) =>
  workSummaries.find(({ EmployeeID, ChargeDay }) => EmployeeID === employee.EmployeeID && ChargeDay === today(store))

/**
 * Used for the month and for the day alike, so both are counted in the same way.
 */
const workIn = (lines: CountedLine[]) => ({ ...figuresOf(lines), average: averageTransaction(lines) })

/** The month's figures count from its first day up to that of the summary. */
function summaryRow(
  data: MerchantData,
  captions: SummaryCaptions,
  { UserName }: Employee,
  summary: WorkSummary,
): Summary {
  const { EmployeeID, ChargeDay } = summary
  const lines = countedLines(data, { BegDate: `${ChargeDay.slice(0, 7)}-01`, EndDate: ChargeDay, EmployeeID })
  const month = workIn(lines)
  // The day needs no second look into the ledger: it is the last day of the period above, so its
  // lines are among those of the month.
  const day = workIn(lines.filter((line) => line.ChargeDay === ChargeDay))
  return {
    ...captions,
    ...fourTexts(summary),
    RowID: `${EmployeeID}-${ChargeDay}`,
    EmployeeName: UserName,
    ChargeDay,
    MemberMonth: month.MemberCount,
    MemberDay: day.MemberCount,
    NonMemberMonth: month.NonMemberCount,
    NonMemberDay: day.NonMemberCount,
    ATVWorkCommissionTotalAmount3_4Month: month.average,
    ATVWorkCommissionTotalAmount3_4Day: day.average,
    ItemsMonth: month.Items,
    ItemsDay: day.Items,
    CashMonth: month.WorkCashTotalAmount,
    CashDay: day.WorkCashTotalAmount,
    Sale3_4Month: month.SaleCommissionTotalAmount3_4,
    Sale3_4Day: day.SaleCommissionTotalAmount3_4,
    Work3_4Month: month.WorkCommissionTotalAmount3_4,
    Work3_4Day: day.WorkCommissionTotalAmount3_4,
  }
}

/**
 * The captions are read once for all rows. The summaries of all authors are sorted together, the
 * last updated first, so those of one author need not stand side by side.
 */
function summariesOf(data: MerchantData, authors: Employee[]) {
  const captions = settingsOf(data)
  return authors
    .flatMap((author) =>
      data.workSummaries
        .filter(({ EmployeeID }) => EmployeeID === author.EmployeeID)
        .map((summary) => ({ author, summary })),
    )
    .sort((a, b) => b.summary.LastUpdateTime.localeCompare(a.summary.LastUpdateTime))
    .map(({ author, summary }) => summaryRow(data, captions, author, summary))
}

// Managers too get only their own summaries here.
answerQuery<Summary>('App_V2EmpSummary', 'staff', (_parameters, data, { employee }) => summariesOf(data, [employee]))

// A summary shows what its author earns, so only managers read those of others.
answerQuery<Summary>('App_V2Summary', 'staff', (_parameters, data, { employee }) =>
  summariesOf(
    data,
    isManager(employee) ? data.employees.filter(({ StoreID }) => worksIn(employee, StoreID)) : [employee],
  ),
)

// `$1` holds today's summary, or nothing before the first post of the day.
answerObject<SummaryConfig>('App_SummaryConfig', 'staff', (_parameters, data, caller) => {
  const stored = writtenToday(data, caller)
  return { ...settingsOf(data), $1: stored ? [stored] : [] }
})

answerPost<SummaryTexts>('App_V2SummaryModify', 'staff', (form, data, caller) => {
  const { employee, store } = caller
  const stored = writtenToday(data, caller)
  // What was sent is laid over what is stored, so a post with one field keeps the other texts.
  // Without a summary for today, the spread of `undefined` adds nothing.
  const texts = fourTexts({ ...stored, ...sentOf(form, TEXT_FIELDS) })
  // Checks the merged texts, not just those sent, and before anything is written. An enabled item
  // needs at least one character even if its `MinLen` is 0; with 5, a text of three is refused.
  // Disabled items and fields without a caption pass.
  for (const [index, field] of TEXT_FIELDS.entries()) {
    const item = captionsOf(data)[index]
    if (item?.Enabled && texts[field].length < Math.max(1, item.MinLen))
      throw new Refusal(`"${item.Caption}" is too short.`)
  }
  const written = { ...texts, LastUpdateTime: storeTime(store) }
  // A later post on the same day changes the stored summary, so there is one for each employee and
  // day.
  if (stored) Object.assign(stored, written)
  else data.workSummaries.push({ EmployeeID: employee.EmployeeID, ChargeDay: today(store), ...written })
})
