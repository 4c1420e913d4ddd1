/*
 * Merges the examples of this folder into one record, in which a later list would win over an
 * earlier one on the same key.
 */
import type { Examples } from '../support'
import { logExamples } from './logExamples'
import { opportunityExamples } from './opportunityExamples'
import { ownListExamples } from './ownListExamples'

export default {
  ...logExamples,
  ...ownListExamples,
  ...opportunityExamples,
} satisfies Examples
