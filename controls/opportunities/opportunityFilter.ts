import { translate } from '@/core/language/language'
import { useShellEvent } from '@/core/shell/shell'
import { openFrame } from '@/core/ui/windows'
import type { TypeSelection } from './opportunities'

/** With no type ticked, all opportunities are shown. */
export type OpportunityFilter = TypeSelection

/** Keeps a list's `OPPType` in step with the filter frame. Returns the function that opens the frame. */
export function useOpportunityFilter(filter: { OPPType: string }) {
  let selection: OpportunityFilter = {}

  useShellEvent('event_reload_OPPList', (ticked) => {
    selection = ticked
    filter.OPPType = Object.keys(ticked).join(',')
  })

  return () => openFrame({ name: 'worker_opportunity_filter', title: translate('common.filter'), pageParam: selection })
}
