import { computed, ref, shallowRef } from 'vue'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf } from '@/core/language/language'
import { sendEvent } from '@/core/shell/shell'
import { logFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { isCode, type Code } from '@/core/values/codes'
import {
  applyChanges,
  differences,
  keyOf,
  normalizeMonthData,
  serializeMonthAssignments,
  setAssignments,
  type Assignments,
  type RotaCell,
  type RotaChange,
} from './employeeScheduleRules'
import { loadSchedule, modifySchedule, type ScheduledEmployee, type ShiftRecord } from './schedule'
import { tellChangesKept } from './scheduleTexts'

const t = textsOf('employeeScheduling.messages')

/** One month of a store's schedule: what is stored, and the unsaved changes that lie over it. */
export function useSchedule(StoreID: Code, firstMonth: string) {
  const currentMonth = ref(firstMonth)
  const employees = shallowRef<ScheduledEmployee[]>([])
  const shifts = shallowRef<ShiftRecord[]>([])
  const serverAssignments = shallowRef<Assignments>({})
  const draftAssignments = shallowRef<Assignments>({})
  const unsaved = shallowRef<RotaChange[]>([])
  const dirtyCount = computed(() => unsaved.value.length)
  const isLoaded = ref(false)
  const loading = ref(false)
  let requestGeneration = 0

  /** A cell that is back at its stored shift no longer counts as changed. */
  function keepDraft(draft: Assignments, touched: RotaCell[] = []) {
    draftAssignments.value = draft
    unsaved.value = differences(serverAssignments.value, draft, [...unsaved.value, ...touched].map(keyOf))
  }

  const setShift = (cells: RotaCell[], ScheduleNO?: string) =>
    keepDraft(setAssignments(draftAssignments.value, cells, ScheduleNO), cells)

  const change = (changes: RotaChange[]) => keepDraft(applyChanges(draftAssignments.value, changes), changes)

  /** A change for somebody who has left the store can't be seen or undone, and the backend would refuse the save. */
  const isListed = (cell: RotaCell) => employees.value.some(({ EmployeeID }) => isCode(EmployeeID, cell.EmployeeID))

  /** Returns whether the month is now shown. After a failure, everything stays as it was. */
  async function loadMonth(month = currentMonth.value, { keepChanges = false } = {}) {
    const generation = ++requestGeneration
    loading.value = true
    try {
      const stored = await loadSchedule(StoreID, month)
      if (generation !== requestGeneration) return false
      employees.value = stored.$1 ?? []
      shifts.value = stored.$2 ?? []
      serverAssignments.value = normalizeMonthData(stored.$3)
      currentMonth.value = month
      // Only the changed cells are kept, so that the next save doesn't undo what a colleague has saved meanwhile.
      unsaved.value = keepChanges ? unsaved.value.filter(isListed) : []
      keepDraft(applyChanges(serverAssignments.value, unsaved.value))
      isLoaded.value = true
      return true
    } catch (error) {
      logFailure(error)
      if (generation === requestGeneration) $toast.fail(t('loadFailed'))
      return false
    } finally {
      if (generation === requestGeneration) loading.value = false
    }
  }

  const { submit: saveSchedule, submitting: saving } = useSubmit({
    loaded: () => dirtyCount.value > 0 && !loading.value,
    // A save replaces the whole month, which a colleague may have changed since it was loaded.
    lastCheck: () => loadMonth(undefined, { keepChanges: true }),
    post() {
      const Month = currentMonth.value
      const json_data = JSON.stringify(serializeMonthAssignments(draftAssignments.value, Month))
      return modifySchedule({ StoreID, Month, json_data }).catch(tellChangesKept)
    },
    // The appointment board shows who has the day off.
    announce: () => sendEvent('event_reload_reserve_list'),
    done() {
      // A load that began during the save may still bring the month as it was before.
      if (loading.value) void loadMonth()
      serverAssignments.value = draftAssignments.value
      unsaved.value = []
      $toast.success(t('saveSuccess'))
    },
  })

  return {
    currentMonth,
    employees,
    shifts,
    draftAssignments,
    dirtyCount,
    isLoaded,
    loading,
    saving,
    isBusy: computed(() => loading.value || saving.value),
    loadMonth,
    setShift,
    change,
    saveSchedule,
  }
}
