import { computed } from 'vue'
import { headOf, isWalkIn } from '@/controls/logs/visitors'
import { useListPage, type ListOptions } from '@/core/composables/useListPage'
import { translate } from '@/core/language/language'
import type { DateRange } from '@/core/values/dateRanges'
import { daysOf } from '../logs/periods'
import { loadVisitsToLog, type Visit } from './serviceLogs'
import { linesByVisit, visitKeyOf } from './visits'

/** The signed-in employee's visits that need a log. Without a `period` in the filter, the backend chooses the days. */
export function useVisitsToLog<Filter extends { period?: DateRange }>(
  options: Pick<ListOptions<Visit, Filter>, 'filter' | 'reloadOn' | 'notice'>,
) {
  const list = useListPage({
    ...options,
    async fetch({ period, start, length }) {
      const { $1, $2 } = await loadVisitsToLog({ start, length, ...(period && daysOf(period)) })
      // A page may bring lines of another page's visits, so each row keeps all lines that came with it.
      return ($1 ?? []).map((visit) => ({ ...visit, pageLines: $2 ?? [] }))
    },
    rowKey: ({ RowID }) => RowID,
  })

  const lines = computed(() => linesByVisit(list.rows.value.flatMap(({ pageLines }) => pageLines)))
  const linesOf = (visit: Visit) => lines.value.get(visitKeyOf(visit)) ?? []

  return { list, linesOf }
}

const guest = () => translate('workerCore006.log.outsider')

export const cardHeadOf = (visit: Visit) => ({ ...headOf(visit), name: headOf(visit).name || guest() })

export const titleNameOf = (visit: Visit) => (isWalkIn(visit) ? visit.NonMemberUserName : visit.UserName) || guest()

export const editorParametersOf = ({ ChargeDay, MemberID, NonMember }: Visit) => ({
  ChargeDay,
  MemberID,
  NonMember: NonMember ?? 0,
})
