import { uuid } from '@/core/values/records'
import { getShell, onEvent, sendEvent } from '@/core/shell/shell'
import { openFrame } from '@/core/ui/windows'

/** Names by `EmployeeID`. */
export type EmployeeSelection = Record<string, string>

/** Opens a frame for ticking several employees. The frame lives as long as the page that opened it. */
export class EmployeeSelectClass {
  private readonly classID = `EmployeeSelect_${uuid()}`
  private readonly callbackEvent = `callback_${this.classID}`

  /** The frame reports the selection once it has loaded, and again after each tick. */
  constructor(onAnswer: (answer: { value: EmployeeSelection }) => void) {
    onEvent(`openEmployeeSelect${this.classID}`, (pageParam) =>
      openFrame({
        name: 'cutsom_employee_select_index',
        as: this.classID,
        title: pageParam.title,
        pageParam,
        background: '#fff',
        animation: undefined,
      }),
    )
    getShell()?.events.on<{ value: EmployeeSelection }>(this.callbackEvent, ({ value }) => value && onAnswer(value))
  }

  getClassID() {
    return this.classID
  }

  /** If the frame is already open, it gets the selection by event instead of by parameter. */
  openEmployeeSelect(value: EmployeeSelection, title: string, targetFrameName: string) {
    const { classID, callbackEvent } = this
    const parameters = { classID, callbackEvent, value, title, targetFrameName }
    getShell()?.frames.toFront(classID)
    sendEvent(`openEmployeeSelect${classID}`, parameters)
    sendEvent(`changeEmployeeSelect${classID}`, parameters)
  }
}
