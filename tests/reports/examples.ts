import type { Examples } from '../support'
import { storeExamples } from './storeExamples'

export default {
  ...storeExamples,
} satisfies Examples
