import type { Ref } from 'vue'
import type { Booking } from '@/core/booking/booking'
import { useBooking } from '@/core/composables/useBooking'
import { translate } from '@/core/language/language'
import { confirm } from '@/core/ui/dialogs'
import { logFailure } from '@/core/ui/failures'
import { closeWindow } from '@/core/ui/windows'
import { termsOf, type AppointmentDraft } from './appointmentDraft'
import { listOwnAppointments } from './appointments'
import { overlapWarning } from './availability'

/** Books an appointment in the signed-in employee's own time. They may book over another one, but are warned first. */
export function useOwnBooking(
  draft: Ref<AppointmentDraft>,
  book: (draft: AppointmentDraft) => Booking,
  announce?: () => unknown,
) {
  let warning: string | undefined

  async function findOverlap() {
    const { BegDate, EndDate } = termsOf(draft.value)
    try {
      warning = overlapWarning(await listOwnAppointments(BegDate.slice(0, 10), EndDate.slice(0, 10)), BegDate, EndDate)
    } catch (error) {
      logFailure(error)
      warning = translate('workerCore005.availability.loadError')
    }
  }

  const question = () => (warning ? { msg: `${warning}\n${translate('workerCore005.availability.bookAnyway')}` } : {})

  /** Someone else may have booked the time while the question was open. Rejects if the user then declines. */
  async function askAgainIfTaken() {
    const accepted = warning
    await findOverlap()
    if (warning && warning !== accepted) await confirm({ ...question(), cancelCb: true })
  }

  function leave() {
    announce?.()
    return closeWindow()
  }

  return useBooking({
    check: findOverlap,
    ask: question,
    lastCheck: askAgainIfTaken,
    post: () => book(draft.value),
    reload: () => void announce?.(),
    done: leave,
    abandon: leave,
  })
}
