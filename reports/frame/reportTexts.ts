import { textsOf } from '@/core/language/language'
import type { TextName } from '@/core/language/textKeys'

export type ReportText = TextName<'report'>

export const reportText = textsOf('report')
