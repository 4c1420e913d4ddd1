import { isCode, type Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** The fields of a summary's four texts. `Summary` before a name gives that of its caption. */
export const TEXT_FIELDS = ['Content', 'Content1', 'Content2', 'Content3'] as const

export type TextField = (typeof TEXT_FIELDS)[number]
export type SummaryTexts = Record<TextField, string>
export type SummaryCaptions = Record<`Summary${TextField}`, string>

type StoredTexts = Partial<Record<TextField, string | null>>

export interface SummaryConfig extends SummaryCaptions, Record<`Summary${TextField}${'Enabled' | 'MinLen'}`, Code> {
  /** The summary that is stored for today, if there is one. */
  $1?: Array<StoredTexts & { LastUpdateTime: string }> | null
}

export type FigureName =
  'Member' | 'NonMember' | 'ATVWorkCommissionTotalAmount3_4' | 'Items' | 'Cash' | 'Sale3_4' | 'Work3_4'

export interface Summary extends StoredTexts, SummaryCaptions, Record<`${FigureName}${'Month' | 'Day'}`, Amount> {
  RowID: Code
  EmployeeName: string
  ChargeDay: string
}

/** The items that the merchant wants filled in. */
export const itemsToWrite = (config: SummaryConfig) =>
  TEXT_FIELDS.filter((field) => isCode(config[`Summary${field}Enabled`], 1)).map((field) => ({
    field,
    caption: config[`Summary${field}`],
    minLength: Number(config[`Summary${field}MinLen`]) || 0,
  }))

export const writtenItems = (summary: Summary) =>
  TEXT_FIELDS.map((field) => ({ field, caption: summary[`Summary${field}`], text: summary[field] })).filter(
    ({ text }) => text,
  )

export const fourTexts = (stored: StoredTexts = {}): SummaryTexts => ({
  Content: stored.Content ?? '',
  Content1: stored.Content1 ?? '',
  Content2: stored.Content2 ?? '',
  Content3: stored.Content3 ?? '',
})

/** The eight figures of a summary in the order of its card. Counts may come as texts. */
export function figuresOf(summary: Pick<Summary, `${FigureName}${'Month' | 'Day'}`>) {
  const figure = (name: FigureName, isMoney = false) => ({
    month: Number(summary[`${name}Month`]) || 0,
    day: Number(summary[`${name}Day`]) || 0,
    isMoney,
  })
  const members = figure('Member')
  const walkIns = figure('NonMember')
  return {
    customers: { month: members.month + walkIns.month, day: members.day + walkIns.day, isMoney: false },
    members,
    walkIns,
    average: figure('ATVWorkCommissionTotalAmount3_4', true),
    items: figure('Items'),
    cash: figure('Cash', true),
    sales: figure('Sale3_4', true),
    work: figure('Work3_4', true),
  }
}

export type FigureLabels = Record<keyof ReturnType<typeof figuresOf>, string>
