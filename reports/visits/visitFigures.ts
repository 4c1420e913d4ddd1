import { toNumber, type Amount } from '@/core/values/money'
import type { ReportText, Unit } from '../frame/reportTexts'

interface FigureRule {
  label: ReportText
  /** The names under which a backend may send it. The first one that is not 0 counts. */
  fields: readonly string[]
  isCount?: boolean
  unit?: Unit
}

const RULES = {
  pay: { label: 'received', fields: ['Total_MemberPay', 'Total_PayAmount'] },
  times: { label: 'openTimesCard', fields: ['CashCardAmount'] },
  debitcard: { label: 'recharge', fields: ['CashDebitCardAmount'] },
  cashSupp: { label: 'cashSuppAmount', fields: ['CashMemberSuppTotalAmount'] },
  single: { label: 'singleConsume', fields: ['CashMemberTotalAmount'] },
  consume: { label: 'consumeAmount', fields: ['Total_MemberConsume', 'Total_CardConsume'] },
  timesQty: { label: 'timesDeduct', fields: ['Total_TimesConsumeTotalQty'], isCount: true },
  gift: { label: 'giftDeduct', fields: ['ConsumeDebitCardGiftQty'], isCount: true },
  spent: { label: 'consumeShort', fields: ['Total_PayAmount'] },
  services: {
    label: 'serviceProject',
    fields: ['ProjectQty', 'TotalProjectQty', 'ServiceQty', 'Total_ServiceQty', 'ProjectItemQty'],
    isCount: true,
    unit: 'itemUnit',
  },
  goods: {
    label: 'goodsQuantity',
    fields: ['GoodsQty', 'TotalGoodsQty', 'GoodsItemQty', 'Total_GoodsQty'],
    isCount: true,
    unit: 'goodsQtyUnit',
  },
} as const satisfies Record<string, FigureRule>

export type FigureKind = keyof typeof RULES
export type VisitFigures = Partial<Record<(typeof RULES)[FigureKind]['fields'][number], Amount>>
export type VisitFigure = Omit<FigureRule, 'fields'> & { kind: FigureKind; value: number }

const MEMBER_KINDS: FigureKind[] = ['pay', 'times', 'debitcard', 'cashSupp', 'single', 'consume', 'timesQty', 'gift']

export const labelOf = (kind: FigureKind) => RULES[kind].label

function read(record: VisitFigures, kind: FigureKind): VisitFigure {
  const { fields, ...rule } = RULES[kind]
  return { ...rule, kind, value: fields.map((field) => toNumber(record[field])).find(Boolean) ?? 0 }
}

const isPresent = ({ value, isCount }: VisitFigure) => (isCount ? value > 0 : value !== 0)

/** The figures of a day or of a range that are not 0. */
export const memberFigures = (record: VisitFigures) =>
  MEMBER_KINDS.map((kind) => read(record, kind)).filter(({ value }) => value)

export const newMemberFigures = (record: VisitFigures) =>
  memberFigures(record).filter(({ kind }) => kind !== 'cashSupp')

/** The figures of one visit: like those of a day, but without negative counts. */
export const singleVisitFigures = (record: VisitFigures) => memberFigures(record).filter(isPresent)

/** The totals show what was spent even if it is 0, as long as they show anything. */
export function walkInFigures(record: VisitFigures, isTotal = false) {
  const figures = (['spent', 'services', 'goods'] as const).map((kind) => read(record, kind))
  if (!figures.some(isPresent)) return []
  return figures.filter((figure) => isPresent(figure) || (isTotal && figure.kind === 'spent'))
}
