import type { Caller } from '../caller'
import { shellText } from '../texts'
import type { Dialogs } from '../types'
import { ask, endNotice, notify, progress, type Answer, type Progress, type Question } from './state'

/** The dialogs of one page. They stay until they are answered, also when the page has closed meanwhile. */
export function pageDialogs(caller: Caller): Dialogs {
  let gone = false
  let ownProgress: Progress | undefined

  /** A page that has been taken away asks nothing any more. */
  const askHere = (question: Question) => (gone ? new Promise<Answer>(() => {}) : ask(question))

  function showProgress(next: Progress | undefined) {
    if (progress.value === ownProgress) progress.value = next
    ownProgress = next
  }

  caller.onClose(() => {
    gone = true
    showProgress(undefined)
  })

  return {
    toast: ({ msg, duration, place }) => notify(msg, duration, place),
    endToast: endNotice,
    async alert({ title, msg, buttons = [shellText('ok')] }) {
      await askHere({ title, msg, buttons })
    },
    async confirm({ title, msg, buttons, leading, danger, hearsScans }) {
      const { button } = await askHere({ title, msg, buttons, leading, danger, hearsScans })
      return { button }
    },
    prompt: ({ title, text = '', type = 'text', buttons }) => askHere({ title, field: { text, type }, buttons }),
    async actionSheet({ title, cancel, buttons }) {
      const { button } = await askHere({ sheet: true, title, buttons: [...buttons, cancel] })
      return { button }
    },
    progress: (options) => showProgress(options ?? undefined),
  }
}
