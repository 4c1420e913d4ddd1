/*
 * Merges the three groups of catering examples into one map; for a key in two groups the later
 * spread would win.
 */
import type { Examples } from '../support'
import { orderingExamples } from './orderingExamples'
import { tableExamples } from './tableExamples'
import { tableSettingsExamples } from './tableSettingsExamples'

export default {
  ...orderingExamples,
  ...tableExamples,
  ...tableSettingsExamples,
} satisfies Examples
