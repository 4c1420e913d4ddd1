/*
 * Sets up a paged list of opportunities and the type filter that works on the list's own filter
 * object, so both see the same `OPPType`. The caller supplies the query, the first tab and the
 * loading text.
 */
import type { OpportunityEntry } from '@/controls/opportunities/opportunities'
import { useOpportunityFilter } from '@/controls/opportunities/opportunityFilter'
import type { QueryResult } from '@/core/backend/frame'
import { useListPage } from '@/core/composables/useListPage'
import type { OpportunityQuery } from './opportunities'

/** A page of opportunities with a tab for each group of stages and a filter by type. */
export function useOpportunityList<Row extends OpportunityEntry>(
  fetch: (query: OpportunityQuery) => Promise<QueryResult<Row>>,
  firstTab: string,
  loadingText: () => string,
) {
  const list = useListPage({
    filter: { StatusType: firstTab, OPPType: '' },
    fetch: (query) => fetch(query),
    rowKey: ({ PaperNO }: Row) => PaperNO,
    reloadOn: ['event_reload_WorkerOpportunityIndex'],
    // `loadingText` is called inside the function, so the text is read when the notice is built,
    // not at setup.
    notice: () => ({ text: loadingText(), blocksTaps: true }),
  })
  return { list, openFilter: useOpportunityFilter(list.filter) }
}
