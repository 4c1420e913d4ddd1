/*
 * Joins both sets; for a shared key, `paperExamples` wins.
 */
import type { Examples } from '../support'
import { listExamples } from './listExamples'
import { paperExamples } from './paperExamples'

export default {
  ...listExamples,
  ...paperExamples,
} satisfies Examples
