import { onScopeDispose, shallowRef } from 'vue'

const SHOWN_FOR = 1500

/** Holds a notice for a moment. A new notice replaces it at once. */
export function useNotice<Notice>() {
  const notice = shallowRef<Notice>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function hide() {
    clearTimeout(timer)
    notice.value = undefined
  }

  function show(next: Notice, { stays = false } = {}) {
    hide()
    notice.value = next
    if (!stays) timer = setTimeout(hide, SHOWN_FOR)
  }

  onScopeDispose(hide)
  return { notice, show, hide }
}
