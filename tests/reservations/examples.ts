import type { Examples } from '../support'
import { bookingExamples } from './bookingExamples'
import { boardExamples } from './boardExamples'
import { queueExamples } from './queueExamples'

export default {
  ...bookingExamples,
  ...queueExamples,
  ...boardExamples,
} satisfies Examples
