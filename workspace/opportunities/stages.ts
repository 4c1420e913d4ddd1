import { isCode, type Code } from '@/core/values/codes'

export const STAGE = { discovery: 0, paving: 1, mature: 2, won: 3, lost: 4, cancelled: 10 } as const

/** By `StatusType`, with the names of their texts in `worker.opportunity`. Cancellation has neither note nor tasks. */
export const STAGES = [
  {
    name: 'discovery',
    memo: 'Memo0',
    memoTitle: 'discoveryMemo',
    memoHint: 'memoPlaceholder',
    tasks: ['step1Item1', 'step1Item2', 'step1Item3'],
  },
  {
    name: 'paving',
    memo: 'Memo1',
    memoTitle: 'pavingMemo',
    memoHint: 'memoPlaceholder',
    tasks: ['step2Item1', 'step2Item2', 'step2Item3'],
  },
  {
    name: 'mature',
    memo: 'Memo2',
    memoTitle: 'matureMemo',
    memoHint: 'memoPlaceholder',
    tasks: ['step3Item1', 'step3Item2'],
  },
  { name: 'win', memo: 'Memo3', memoTitle: 'winMemo', memoHint: 'winMemoPlaceholder', tasks: [] },
  { name: 'cannotDeal', memo: 'Memo4', memoTitle: 'lostMemo', memoHint: 'lostMemoPlaceholder', tasks: [] },
] as const

export type Stage = (typeof STAGES)[number]
export type MemoField = Stage['memo']

export interface Tick {
  StatusType: Code
  CheckIndex: Code
  CreateDate: string
}

export interface Progress extends Partial<Record<MemoField | `Status${0 | 1 | 2}Date`, string | null>> {
  StatusType: Code
  $1?: Tick[] | null
}

export const isOpen = (stage: number) => stage < STAGE.won

/** The steps of the stage bar. The last is the outcome, which a cancelled opportunity doesn't have. */
export function stepsOf(stage: number) {
  const outcome = isOpen(stage) ? 'result' : STAGES[stage]?.name
  const names = ['discovery', 'paving', 'mature'] as const
  return {
    names: outcome ? ([...names, outcome] as const) : names,
    active: outcome ? Math.min(stage, names.length) : stage,
  }
}

/** The tasks of the current stage, each with its tick if it is done. */
export const checklistOf = ({ StatusType, $1: ticks }: Progress) =>
  (STAGES[Number(StatusType)]?.tasks ?? []).map((text, CheckIndex) => ({
    text,
    CheckIndex,
    tick: ticks?.find((tick) => isCode(tick.StatusType, StatusType) && isCode(tick.CheckIndex, CheckIndex)),
  }))

/** The open stages that were reached, the latest first. */
export const historyOf = (progress: Progress) =>
  ([2, 1, 0] as const)
    .map((stage) => ({
      name: STAGES[stage].name,
      date: progress[`Status${stage}Date`],
      memo: progress[STAGES[stage].memo],
    }))
    .filter(({ date }) => date)

/** Returns the number that the text begins with, or `undefined` if there is none. */
export function readEstimate(text: string) {
  const [number] = /^[+-]?(\d+\.?\d*|\.\d+)/.exec(text.trim()) ?? []
  return number === undefined ? undefined : Number(number)
}
