import { ref, toValue, type MaybeRefOrGetter } from 'vue'
import { confirm, type ConfirmOptions } from '../ui/dialogs'
import { $toast } from '../ui/toast'
import { reportFailure } from '../ui/failures'

/** What `post` takes; the other steps are handed the same. */
type Given<Values> = Values extends unknown[] ? Values : never

interface SubmitSteps<Values extends unknown[], Reply> {
  /** Whether the record to be changed is there. Until then nothing can be saved. */
  loaded?: MaybeRefOrGetter<boolean>
  /** Tells the user what is missing and answers false. */
  check?: (...values: Given<Values>) => unknown
  /** The question that the user has to agree to. */
  ask?: (...values: Given<Values>) => string | ConfirmOptions
  /** Shown while the post is under way. */
  busyText?: () => string
  post: (...values: Values) => Promise<Reply>
  /** After success only: tells the others, the user, and leaves. */
  done?: (reply: Reply, ...values: Given<Values>) => unknown
}

/**
 * The road of everything that posts: check, ask, mark busy, post, announce. A second tap does nothing, wherever it
 * comes from, a failed post frees the mark, and a successful one holds it until `done` has settled. A page that closes
 * itself a moment later therefore waits for that in `done`.
 */
export function useSubmit<Values extends unknown[], Reply>(steps: SubmitSteps<Values, Reply>) {
  const { loaded = true, check, ask, busyText, post, done } = steps
  const submitting = ref(false)
  let posts = 0

  async function submit(...values: Given<Values>) {
    if (submitting.value || !toValue(loaded)) return
    const postsBefore = posts
    if ((await check?.(...values)) === false) return
    if (ask) await confirm(ask(...values))
    // Two quick taps can both get this far.
    if (posts !== postsBefore) return
    posts++
    submitting.value = true
    const clearToast = busyText && $toast.loading(busyText(), { blocksTaps: true })
    try {
      const reply = await post(...values)
      clearToast?.()
      await done?.(reply, ...values)
    } catch (error) {
      reportFailure(error)
    } finally {
      clearToast?.()
      submitting.value = false
    }
  }

  return { submit, submitting }
}
