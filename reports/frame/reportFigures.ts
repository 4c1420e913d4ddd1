import type { Figure } from '@/controls/figures/figures'
import { toNumber, type Amount } from '@/core/values/money'
import { hasValue } from './reportNumbers'
import { reportText, withUnit, type ReportText, type Unit } from './reportTexts'

export const amountFigure = (label: ReportText, amount: Amount): Figure => ({ label: reportText(label), amount })

export const countFigure = (label: ReportText, count: number, unit?: Unit): Figure => ({
  label: reportText(label),
  count: unit ? withUnit(count, unit) : count,
})

export const shareFigure = (share: number): Figure => ({ label: reportText('proportion'), count: `${share}%` })

/** For a summary, which leaves out the figures that are 0. */
export const withoutZeros = (...figures: Figure[]) =>
  figures.filter(({ amount, count }) => (count === undefined ? hasValue(amount) : parseFloat(String(count)) !== 0))

/** Three amounts in the millions would only fit a narrow phone in type too small to read. */
export const columnsFor = (figures: Figure[]) =>
  figures.some(({ amount }) => Math.abs(toNumber(amount)) >= 1e6) ? 2 : 3
