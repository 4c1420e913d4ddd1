import { uuid } from '@/core/values/records'
import { getShell, sendEvent } from '@/core/shell/shell'
import { openFrame } from '@/core/ui/windows'

/** Names by `EmployeeID`. */
export type EmployeeSelection = Record<string, string>

/** The way to a frame of its own in which several employees are ticked. It lives as long as its page. */
export class EmployeeSelectClass {
  private readonly classID = `EmployeeSelect_${uuid()}`
  private readonly callbackEvent = `callback_${this.classID}`

  /** The frame answers after it has loaded, and then at each tick. */
  constructor(onAnswer: (answer: { value: EmployeeSelection }) => void) {
    const events = getShell()?.events
    events?.on<object>(`openEmployeeSelect${this.classID}`, ({ value }) =>
      openFrame({
        name: this.classID,
        url: 'cutsom_employee_select_index',
        pageParam: value,
        background: '#fff',
        animation: undefined,
      }),
    )
    events?.on<{ value: EmployeeSelection }>(this.callbackEvent, ({ value }) => value && onAnswer(value))
  }

  getClassID() {
    return this.classID
  }

  /** A frame that is open already takes the selection from the second event. */
  openEmployeeSelect(value: EmployeeSelection, title: string, targetFrameName: string) {
    const { classID, callbackEvent } = this
    const parameters = { classID, callbackEvent, value, title, targetFrameName }
    getShell()?.frames.toFront(classID)
    sendEvent(`openEmployeeSelect${classID}`, parameters)
    sendEvent(`changeEmployeeSelect${classID}`, parameters)
  }
}
