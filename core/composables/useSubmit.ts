import { ref, toValue, type MaybeRefOrGetter } from 'vue'
import { isAgreed, type ConfirmOptions } from '../ui/dialogs'
import { isUnanswered } from '../backend/http'
import { translate } from '../language/language'
import { holdBack } from '../ui/holdBack'
import { holdTaps } from '../ui/holdTaps'
import { $toast } from '../ui/toast'
import { reportFailure } from '../ui/failures'

/** The arguments of `post`. The other steps get the same. */
type Given<Values> = Values extends unknown[] ? Values : never

export interface SubmitSteps<Values extends unknown[], Reply> {
  /** Whether there is something to save, such as a loaded record. It is read again after the question. */
  loaded?: MaybeRefOrGetter<boolean>
  /** Tells the user what is missing and returns `false`. */
  check?: (...values: Given<Values>) => unknown
  /** The question that the user has to agree to, if there is one. */
  ask?: (...values: Given<Values>) => string | ConfirmOptions | undefined
  /** Like `check`, but after the question: for what may have changed while it was open. */
  lastCheck?: (...values: Given<Values>) => unknown
  /** Shown while the post is under way. After a question the page ignores taps, so then "Loading…" shows by default. */
  busyText?: (() => string) | false
  post: (...values: Values) => Promise<Reply>
  /** Tells the other pages, and loads what this one shows. Also after a lost answer: the change may be stored. */
  announce?: (...values: Given<Values>) => unknown
  /** After success only: tells the user, and leaves. */
  done?: (reply: Reply, ...values: Given<Values>) => unknown
}

/**
 * The steps of everything that posts: check, ask, mark busy, post, announce. A second tap does nothing, and neither does
 * going back while the post, or the check before it, is under way. After success the page stays busy until `done` has
 * settled, so a page that closes itself a moment later awaits that in `done`. Posts that move money, balances or stock use
 * `useBooking`.
 */
export function useSubmit<Values extends unknown[], Reply>(steps: SubmitSteps<Values, Reply>) {
  const { loaded = true, check, ask, lastCheck, post, announce, done } = steps
  const { busyText = ask && (() => translate('common.loading')) } = steps
  const submitting = ref(false)
  let isAsking = false
  let rounds = 0

  async function agrees(question: string | ConfirmOptions) {
    isAsking = true
    try {
      return await isAgreed(question)
    } finally {
      isAsking = false
    }
  }

  /** The last check belongs to it, since it may wait for the backend too. Returns nothing if that has failed. */
  async function checkAndSend(...values: Given<Values>) {
    // The second half of a double tap on "Confirm" is not meant for what lies below the question.
    const releaseTaps = ask && holdTaps()
    const releaseBack = holdBack()
    const clearToast = busyText ? $toast.loading(busyText(), { blocksTaps: true }) : undefined
    try {
      if (lastCheck && (await lastCheck(...values)) === false) return
      return { reply: await post(...values) }
    } finally {
      clearToast?.()
      releaseBack()
      releaseTaps?.()
    }
  }

  async function submit(...values: Given<Values>) {
    if (submitting.value || isAsking || !toValue(loaded)) return
    // A check may wait for the backend, so two quick taps can both pass it. Only the first goes on.
    const round = rounds
    $toast.endText() // such as what an earlier check has found
    if ((await check?.(...values)) === false || round !== rounds) return
    rounds++
    const question = ask?.(...values)
    if (question !== undefined && !((await agrees(question)) && toValue(loaded))) return
    submitting.value = true
    try {
      const sent = await checkAndSend(...values)
      if (!sent) return
      await announce?.(...values)
      await done?.(sent.reply, ...values)
    } catch (error) {
      reportFailure(error)
      if (isUnanswered(error)) await announce?.(...values)
    } finally {
      submitting.value = false
    }
  }

  return { submit, submitting }
}
