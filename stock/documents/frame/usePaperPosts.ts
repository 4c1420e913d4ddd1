import { computed } from 'vue'
import { contentOf, type Booking } from '@/core/booking/booking'
import { useBooking } from '@/core/composables/useBooking'
import { translate } from '@/core/language/language'
import type { ConfirmOptions } from '@/core/ui/dialogs'
import { logFailure } from '@/core/ui/failures'
import { seesAll, tellChanged } from '@/core/ui/seesAll'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import type { SharedVersions } from '@/core/values/versions'

/** A step that ends the editing of a document, such as approving or deleting it. */
export interface FinalStep {
  /** Tells the user what is missing and returns `false`. */
  check?: () => boolean | Promise<boolean>
  question: () => string | ConfirmOptions
  savesFirst?: boolean
  busyText?: string
  /** Shown after success, for a `booking` that shows no toast of its own. */
  doneText?: string
  /** Is called after the save, so it sees the number that a new document got. */
  booking: () => Booking
  /** Asks the backend whether the step is recorded, after its answer was lost. */
  isRecorded?: () => Promise<boolean>
}

interface PaperPosts<Reply> {
  /** Tells the user why the document can't be saved as it is, and returns `false`. */
  check: () => boolean
  /** The whole document as it is on the screen. */
  save: () => Booking<Reply>
  versions: SharedVersions & { clashes?: () => string[] }
  /** Takes over the number that the backend gave the document. */
  saved: (reply: Reply) => void
  /** Shown after a plain save, for a `save` that shows no toast of its own. */
  savedText?: () => string
  /** Tells the lists to reload. */
  announce: () => void
  /** Runs after a refusal, to show the document as it is stored if somebody else has taken it further. */
  refused: () => Promise<unknown>
}

/** The posts of a document editor. A lost answer makes no second document and no second booking. */
export function usePaperPosts<Reply>(paper: PaperPosts<Reply>) {
  const { check, save, versions, saved, savedText, announce } = paper
  let lastSave: Booking<Reply> | undefined
  let unanswered: Booking<Reply> | undefined
  let storedContent = ''
  let step: FinalStep | undefined

  function takeReply(reply: Reply) {
    unanswered = undefined
    saved(reply)
    announce()
  }

  /**
   * If the document was edited after a save that got no answer, that save is repeated first. This tells the document's
   * number, so that the edits can follow as an ordinary change instead of being refused.
   */
  async function nextSave(): Promise<Booking<Reply>> {
    if (unanswered && contentOf(unanswered) !== contentOf(save())) takeReply(await saving.book(unanswered))
    return (lastSave = save())
  }

  function refused() {
    announce()
    return paper.refused().catch(logFailure)
  }

  const saving = useBooking<[], Reply>({
    check,
    async lastCheck() {
      // What else a colleague has changed is saved with the rest, without a question.
      const clashes = (await versions.catchUp()) ? [] : (versions.clashes?.() ?? [])
      if (!clashes.length) return
      await tellChanged(clashes)
      return false
    },
    post: nextSave,
    reload() {
      unanswered = lastSave
      versions.suspect()
      announce()
    },
    refused() {
      unanswered = undefined
      return refused()
    },
    done(reply) {
      takeReply(reply)
      if (savedText) $toast.text(savedText())
      return closeWindow()
    },
  })

  /** An unchanged document is not saved again: the backend would refuse that after an approval whose answer was lost. */
  async function store() {
    if (!unanswered && versions.isStored() && contentOf(save()) === storedContent) return
    // "Done" is for the step that follows.
    takeReply(await saving.book({ ...(await nextSave()), showToast: false }))
    versions.confirm()
    storedContent = contentOf(save())
  }

  /** A final step is about the stored document. If that holds something new, the user has to see it first. */
  async function hasSeenAll({ savesFirst }: FinalStep) {
    // What others have corrected since the first line was added shows only in a stored document.
    if (savesFirst && versions.isNew()) await store()
    return seesAll(versions)
  }

  const finishing = useBooking<[FinalStep], unknown>({
    check: (wanted) => wanted.check?.(),
    ask: (wanted) => wanted.question(),
    lastCheck: hasSeenAll,
    busyText: () => step?.busyText ?? translate('common.saving'),
    async post(wanted) {
      step = wanted
      if (wanted.savesFirst) await store()
      return wanted.booking()
    },
    reload() {
      announce()
      return step?.isRecorded?.().catch(logFailure)
    },
    refused() {
      storedContent = '' // another phone may change the draft before the next try
      return refused()
    },
    done() {
      announce()
      if (step?.doneText) $toast.text(step.doneText)
      return closeWindow()
    },
  })

  const submitLoading = computed(() => saving.submitting.value || finishing.submitting.value)
  return {
    submitLoading,
    /** Saves the document and stays, for a step that the editor submits itself. Rejects unless it is saved. */
    store,
    /** Saves the document and closes the window. */
    handleSave: () => submitLoading.value || saving.submit(),
    /** Asks, posts the step and closes the window. */
    finish: (wanted: FinalStep) => submitLoading.value || finishing.submit(wanted),
  }
}
