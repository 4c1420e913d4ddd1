import { watch } from 'vue'
import { $session } from '@/core/backend/session'
import { storeToday } from '@/core/backend/storeClock'
import { useLoaded } from '@/core/composables/useLoaded'
import { translate } from '@/core/language/language'
import { $emp_config } from '@/core/merchant/employeeConfig'
import { $config } from '@/core/merchant/merchantConfig'
import { alert } from '@/core/ui/dialogs'
import { isCode } from '@/core/values/codes'
import { addDays } from '../board/wallClock'
import { listOwnAppointments } from '../booking/appointments'
import { DEFAULT_HOURS, storeHours, type GridHours } from './gridHours'

async function loadHours() {
  const { IsReserve, ReserveBegTime, ReserveEndTime } = await $session.getStoreInfo()
  if (isCode(IsReserve, 1)) return storeHours(ReserveBegTime, ReserveEndTime, (await $config.getConfig()).reserveTime)
  await alert({ msg: translate('memberCore002.reserve.disabled') })
  return DEFAULT_HOURS
}

/** The signed-in employee's appointments, a few days at a time. The days shown change only with their appointments. */
export function useOwnCalendar(givenDayCount?: number) {
  let settings: { dayCount: number; hours: GridHours } | undefined
  let wantedDay = storeToday()

  const { loaded, failed, load } = useLoaded(
    async () => {
      settings ??= {
        dayCount: Number(givenDayCount || (await $emp_config.getConfig()).reserve_display_day),
        hours: await loadHours(),
      }
      const firstDay = wantedDay
      const reserves = await listOwnAppointments(firstDay, addDays(firstDay, settings.dayCount - 1))
      return { ...settings, firstDay, reserves }
    },
    () => ({ text: translate('memberCore002.common.loading') }),
  )
  watch(failed, (hasFailed) => hasFailed && (wantedDay = loaded.value?.firstDay ?? wantedDay))

  function show(day: string) {
    wantedDay = day
    return load()
  }

  void load()

  return {
    calendar: loaded,
    failed,
    reload: load,
    showToday: () => show(storeToday()),
    turn: (direction: 1 | -1) => show(addDays(wantedDay, direction * (settings?.dayCount ?? 0))),
  }
}
