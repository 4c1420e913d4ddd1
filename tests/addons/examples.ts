/*
 * Merges the add-on examples into one map and checks its type against Examples.
 */
import type { Examples } from '../support'
import { carExamples } from './carExamples'
import { depositExamples } from './depositExamples'
import { petExamples } from './petExamples'

export default {
  ...carExamples,
  ...depositExamples,
  ...petExamples,
} satisfies Examples
