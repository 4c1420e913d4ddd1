/*
 * Merges two sets of examples into one; on a shared key, the second wins.
 */
import type { Examples } from '../support'
import { consumptionExamples } from './consumptionExamples'
import { sellingExamples } from './sellingExamples'

export default { ...consumptionExamples, ...sellingExamples } satisfies Examples
