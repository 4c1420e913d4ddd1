import { computed, ref, watch } from 'vue'
import { useListPage, type ListOptions } from '@/core/composables/useListPage'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf } from '@/core/language/language'
import { STEPS, TICKET, type TicketState, type TicketStep } from './ticketRules'
import { moveTicket, type QueueTicket } from './tickets'

/** The text group of the store's queue, or of an employee's own. */
export type QueueTexts = 'workerCore001' | 'workerCore003'

interface QueueOptions<Filter> extends Required<Pick<ListOptions<QueueTicket, Filter>, 'fetch' | 'filter'>> {
  texts: QueueTexts
  reloadsAfterCall: boolean
}

/** A call queue: its tickets by state, the tabs that choose the state, and the steps that move a ticket on. */
export function useQueue<Filter extends { Tag: TicketState }>(options: QueueOptions<Filter>) {
  const { texts, fetch, filter, reloadsAfterCall } = options
  const text = textsOf(texts)

  const list = useListPage({
    fetch,
    filter,
    rowKey: ({ PaperNO }) => PaperNO,
    notice: () => ({ text: text('common.loading'), blocksTaps: true }),
  })

  // The waiting tab keeps its last count while another tab is open.
  const waiting = ref<number>()
  watch(list.totals, (totals) => {
    if (totals && list.filter.Tag === TICKET.waiting) waiting.value = totals.RowsCount
  })

  const tabs = computed(() => [
    {
      name: TICKET.waiting,
      title: waiting.value === undefined ? text('queue.waiting') : text('queue.waitingCount', { count: waiting.value }),
    },
    { name: TICKET.inService, title: text('queue.serving') },
    { name: TICKET.completed, title: text('queue.completed') },
    { name: TICKET.cancelled, title: text('queue.cancelled') },
  ])

  const { submit: takeStep } = useSubmit({
    post: ({ PaperNO }: QueueTicket, step: TicketStep) => moveTicket(PaperNO, STEPS[step]),
    ask: (_ticket, step) => ({ msg: text(`queue.${step}Confirm`), danger: step === 'cancel' }),
    announce: (_ticket, step) => (step !== 'call' || reloadsAfterCall) && list.reload(),
  })

  return { list, tabs, takeStep }
}
