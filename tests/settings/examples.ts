/*
 * Merges the example maps of the settings areas into one; for a screen named in two maps, the
 * later spread wins.
 */
import { configurationExamples } from './configurationExamples'
import type { Examples } from '../support'
import { staffExamples } from './staffExamples'
import { printingExamples } from './printingExamples'
import { marketingExamples } from './marketingExamples'
import { scheduleExamples } from './scheduleExamples'

export default {
  ...scheduleExamples,
  ...marketingExamples,
  ...printingExamples,
  ...configurationExamples,
  ...staffExamples,
} satisfies Examples
