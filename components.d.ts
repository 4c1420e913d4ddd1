// Written by build/components.ts.
import 'vant'

/**
 * Gives Vue's type checker the global components, so that templates can use these tags without an
 * import and still have their props checked. It holds types only and registers nothing at run
 * time. The import above makes this a module, so the block extends Vue's types instead of
 * replacing them.
 */
declare module 'vue' {
  export interface GlobalComponents {
    PagedList: typeof import('./controls/PagedList.vue')['default']
    CalendarPanel: typeof import('./controls/calendar/CalendarPanel.vue')['default']
    CalendarSheet: typeof import('./controls/calendar/CalendarSheet.vue')['default']
    MonthCalendar: typeof import('./controls/calendar/MonthCalendar.vue')['default']
    FrameHeader: typeof import('./controls/frames/FrameHeader.vue')['default']
    BackspaceIcon: typeof import('./controls/numbers/BackspaceIcon.vue')['default']
    NumberSoftKeyboard: typeof import('./controls/numbers/NumberSoftKeyboard.vue')['default']
    TessarelNumber: typeof import('./controls/numbers/tessarel-number.vue')['default']
    TessarelPrice: typeof import('./controls/numbers/tessarel-price.vue')['default']
    SmsBalanceNoticeBar: typeof import('./controls/smsBalanceNoticeBar.vue')['default']
  }
}
