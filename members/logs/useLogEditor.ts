import { useEditor } from '@/core/composables/useEditor'
import { sendEvent } from '@/core/shell/shell'
import { alert } from '@/core/ui/dialogs'
import { closeWindow } from '@/core/ui/windows'

interface LogEditor<Draft> {
  /** The log as the opener has passed it. */
  given: Draft
  check?: (draft: Draft) => unknown
  save: (draft: Draft) => Promise<unknown>
  savedText: () => string
}

/** Edits a log of the member's history. After saving it reloads the member, tells the user and closes. */
export const useLogEditor = <Draft extends object>({ given, check, save, savedText }: LogEditor<Draft>) =>
  useEditor<Draft>({
    load: async () => given,
    check,
    save,
    announce: () => sendEvent('reload_MemberDetail'),
    async saved() {
      await alert({ msg: savedText() })
      await closeWindow()
    },
  })
