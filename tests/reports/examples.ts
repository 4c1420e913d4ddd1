/*
 * Joins the report examples into one table keyed by window name.
 */
import type { Examples } from '../support'
import { memberExamples } from './memberExamples'
import { storeExamples } from './storeExamples'

export default {
  ...memberExamples,
  ...storeExamples,
} satisfies Examples
