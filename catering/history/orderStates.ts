import { isCode, type Code } from '@/core/values/codes'

/** The states of a table order, with the names of their texts. */
export const ORDER_STATES = [
  { Tag: 1, name: 'opened', tone: 'theme' },
  { Tag: 2, name: 'paid', tone: 'success' },
  { Tag: 3, name: 'tableChanged', tone: 'theme' },
  { Tag: 4, name: 'cancelled', tone: 'danger' },
  { Tag: 5, name: 'awaitingCleanup', tone: 'warning' },
  { Tag: 6, name: 'partiallySettled', tone: 'theme' },
  { Tag: 20, name: 'awaitingPayment', tone: 'warning' },
] as const

/** An order that was merged into another table's ends as "table changed". */
export const isMerged = ({ Tag }: { Tag?: Code }) => isCode(Tag, 3)

export type StateName = (typeof ORDER_STATES)[number]['name']

/** Returns the text and the colour of a state's tag. An unknown state is shown as its code. */
export function stateTag(Tag: Code | undefined, textOf: (name: StateName) => string) {
  const state = ORDER_STATES.find((known) => isCode(Tag, known.Tag))
  return { text: state ? textOf(state.name) : String(Tag ?? ''), tone: state?.tone }
}
