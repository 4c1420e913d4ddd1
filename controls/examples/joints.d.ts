import type { NoPayload } from '@/core/shell/events'
import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    example_editor: { UpdateFlag: 'I' | 'U'; DishID?: number }
    example_list: NoParameters
  }
}

declare module '@/core/shell/events' {
  interface Events {
    reload_example_list: NoPayload
  }
}
