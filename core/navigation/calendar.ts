import { shallowReactive } from 'vue'
import {
  CUSTOM_RANGE_LABEL,
  localDay,
  quickRanges,
  quickTypeLabel,
  type CalendarOptions,
  type DateRange,
} from '../values/dateRanges'
import { alert } from '../ui/dialogs'
import { translate } from '../language/language'
import { uuid } from '../values/records'
import { getShell, sendEvent } from '../shell/shell'
import { openFrame } from '../ui/windows'

const PAGE = 'cutsom_calendar_index'

/** The first opening loads the popup's frame with the options; an open frame learns them from the second event. */
function feed(frame: string, classID: string, options: CalendarOptions) {
  getShell()?.frames.toFront(frame)
  sendEvent(`openCalendar${classID}`, options)
  sendEvent(`changeCalendar${classID}`, options)
}

const hide = (frame: string) => getShell()?.frames.hide(frame, { type: 'push', subType: 'from_bottom' })

/**
 * A date range, or in `single` mode one date, that the user chooses in a calendar popup of its own. A template that
 * shows the range or its name is redrawn when it changes.
 */
export class CalendarClass {
  private readonly id = `CalendarClass_${uuid()}`
  private readonly state: { options: CalendarOptions }

  /** `onChange` is called whenever the user confirms a choice. */
  constructor(options: CalendarOptions = {}, onChange?: (answer: CalendarOptions) => void) {
    const callbackEvent = `callback_${this.id}`
    this.state = shallowReactive({ options: { classID: this.id, callbackEvent, mode: 'during', ...options } })
    getShell()?.events.on(`openCalendar${this.id}`, () => this._openCalendar())
    getShell()?.events.on<CalendarOptions>(callbackEvent, ({ value = {} }) => {
      this.state.options = value
      onChange?.(value)
    })
  }

  openCalendar() {
    feed(this.id, this.id, this.state.options)
  }

  _openCalendar() {
    const title = translate('globalCore004.calendar.selectDate')
    openFrame({ name: PAGE, as: this.id, title, pageParam: this.state.options })
  }

  closeCalendar() {
    hide(this.id)
  }

  /** First and last day. A named period is counted from today, whenever that is. */
  getDate(): DateRange {
    const { quickType = '', defaultDate = [] } = this.state.options
    const [begin, end] = [defaultDate].flat()
    const today = new Date()
    return quickRanges(today)[quickType] ?? [localDay(begin ?? today), localDay(end ?? today)]
  }

  getQuickTypeDesc() {
    const { mode } = this.state.options
    return translate(mode === 'single' ? CUSTOM_RANGE_LABEL : quickTypeLabel(this.getDate(), new Date()))
  }
}

/** The calendar popup that all pages share. It opens over the home screen, which listens. */
export const $calendar = {
  openCalendar({ defaultDate, quickType, callbackEvent, showQuickType }: CalendarOptions) {
    if (!callbackEvent) return void alert({ msg: translate('globalCore010.calendar.callbackRequired') })
    feed(PAGE, '', { defaultDate, quickType, callbackEvent, showQuickType })
  },

  addEventListener() {
    getShell()?.events.on<CalendarOptions>('openCalendar', ({ value }) => $calendar._openCalendar(value))
  },

  _openCalendar(options: CalendarOptions = {}) {
    openFrame({ name: PAGE, title: translate('globalCore010.calendar.selectDate'), pageParam: options })
  },

  closeCalendar: () => hide(PAGE),
}
