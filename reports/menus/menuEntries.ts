import type { PageName } from '@/core/shell/pages'
import { openTabLayout } from '@/core/ui/windows'
import { reportText, type ReportText } from '../frame/reportTexts'

/** The texts that have a subtitle, whose key is theirs followed by "Desc". */
type Described = { [Name in ReportText]: `${Name}Desc` extends ReportText ? Name : never }[ReportText]

export interface MenuEntry {
  name: Described
  open: () => void
}

/** An entry that opens a page, by default under its own name. */
export const entry = (name: Described, page: PageName & `report_${string}`, title: ReportText = name): MenuEntry => ({
  name,
  open: () => openTabLayout<PageName>({ name: page, title: reportText(title) }),
})
