/*
 * Merges the three example maps into one; for a repeated key the later spread wins.
 */
import type { Examples } from '../support'
import { editingExamples } from './editingExamples'
import { hubExamples } from './hubExamples'
import { listExamples } from './listExamples'

export default {
  ...editingExamples,
  ...hubExamples,
  ...listExamples,
} satisfies Examples
