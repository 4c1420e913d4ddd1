import { computed, ref, watch, type Ref } from 'vue'
import { isUnanswered } from '../backend/http'
import { confirmChange } from '../booking/confirmChange'
import type { ConfirmOptions } from '../ui/dialogs'
import { closeWindow, keyBack } from '../ui/windows'
import { trackVersions, type Merge, type SharedVersions } from '../values/versions'
import { translate } from '../language/language'
import { useLoaded, type Notice } from './useLoaded'
import { useSubmit } from './useSubmit'

type Question<Draft> = (draft: Draft) => string | ConfirmOptions

export interface EditorOptions<Draft, Reply> {
  /** Whether the page adds a record: usually `UpdateFlag === 'I'`. */
  isNew?: boolean
  /** The draft of a new record. It may be loaded, for defaults that the backend knows. */
  blank?: () => Draft | Promise<Draft>
  /** The draft of an existing record. */
  load?: () => Promise<Draft>
  /** A loading toast over the placeholder. */
  notice?: Notice
  /** Disables Save, for a record that can't be changed. The page has to say why. */
  isLocked?: (draft: Draft) => boolean
  /** Runs after the fields' own rules have passed. Tells the user what is wrong and returns `false`. */
  check?: (draft: Draft) => unknown
  /** The question before saving: the standard one by default, none with `false`. */
  ask?: Question<Draft> | false
  /** Like `check`, but right before the post: for what others may have changed meanwhile. */
  lastCheck?: (draft: Draft) => unknown
  save: (draft: Draft) => Promise<Reply>
  /** For a save that sends the whole record: keeps what others have stored of it since it was loaded. */
  merge?: Merge<Draft>
  /** The same for a page that compares more than its draft. */
  versions?: Pick<SharedVersions, 'confirm' | 'suspect' | 'catchUp'>
  /** Gives an existing record its Delete button. */
  remove?: (draft: Draft) => Promise<unknown>
  /** The question before deleting, instead of the standard one. */
  askRemove?: Question<Draft>
  /** Tells other pages, after saving and after deleting. Also after a lost answer: either may have happened. */
  announce?: () => unknown
  /** What follows a save, instead of closing the window. */
  saved?: (reply: Reply, draft: Draft) => unknown
}

export type Editor<Draft extends object> = ReturnType<typeof useEditor<Draft, unknown>>

/** A page that adds or edits one record, for `<EditorPage>`. There is no draft, and no saving, until it has loaded. */
export function useEditor<Draft extends object, Reply = unknown>(options: EditorOptions<Draft, Reply>) {
  const { isNew = false, check, ask = () => ({}), askRemove = () => ({ danger: true }), announce } = options
  const { merge, saved = () => closeWindow() } = options
  const source = isNew ? options.blank : options.load
  if (!source) throw new Error(`The editor has no \`${isNew ? 'blank' : 'load'}\`.`)

  const draft: Ref<Draft | undefined> = ref()
  const { loaded, failed: isRejected, load } = useLoaded(async () => source(), options.notice)
  // The backend may answer with `null` instead of a record.
  const failed = computed(() => isRejected.value || loaded.value === null)
  const cleanText = ref<string>()
  const isDirty = computed(() => JSON.stringify(draft.value) !== cleanText.value)
  const isLocked = computed(() => !!draft.value && !!options.isLocked?.(draft.value))

  function show(record?: Draft) {
    draft.value = record
    cleanText.value = JSON.stringify(record)
  }
  watch(
    loaded,
    (record) => {
      show(record)
      if (record && !isNew) versions?.confirm()
    },
    { flush: 'sync' },
  )

  /** The draft that is being saved stays the same object. What a colleague has emptied may be missing in the merged one. */
  function update(merged: Draft) {
    const record: Partial<Draft> = draft.value!
    for (const field of Object.keys(record) as Array<keyof Draft>) {
      if (!(field in merged)) delete record[field]
    }
    Object.assign(record, merged)
  }

  const ownVersions = (merge: Merge<Draft>) =>
    trackVersions<Draft>({
      current: () => draft.value!,
      async load() {
        const stored = await source()
        if (!stored) throw new Error('The record is not stored any more.')
        return stored
      },
      merge,
      show: update,
      savedFields: (record) => record,
    })
  const versions = options.versions ?? (merge && !isNew ? ownVersions(merge) : undefined)

  /** Starts again from the stored record, or from a blank one. What was typed is dropped. */
  function reload() {
    loaded.value = undefined
    return load()
  }

  const isIdle = (): boolean => !saving.submitting.value && !removing.submitting.value

  /** A new record that was sent and got no answer. The same again adds nothing, but a changed one is a second record. */
  let unanswered: string | undefined

  async function send(record: Draft) {
    versions?.suspect()
    try {
      const reply = await options.save(record)
      unanswered = undefined
      versions?.confirm()
      return reply
    } catch (failure) {
      if (isNew && isUnanswered(failure)) unanswered = JSON.stringify(record)
      throw failure
    }
  }

  async function confirmIfChanged(record: Draft) {
    if (unanswered && unanswered !== JSON.stringify(record)) await confirmChange()
  }

  /** Saves the record and stays, for a step that the page submits itself, such as sending it. */
  async function store(record: Draft) {
    await confirmIfChanged(record)
    return send(record)
  }

  async function checkLast(record: Draft) {
    await confirmIfChanged(record)
    await versions?.catchUp()
    return options.lastCheck?.(record)
  }

  const saving = useSubmit({
    loaded: isIdle,
    check: (record) => check?.(record),
    ask: ask || undefined,
    lastCheck: checkLast,
    busyText: () => translate('common.saving'),
    post: send,
    announce: () => announce?.(),
    async done(reply, record) {
      show(record)
      await saved(reply, record)
    },
  })

  const removing = useSubmit({
    loaded: isIdle,
    ask: askRemove,
    busyText: () => translate('common.deleting'),
    post: async (record: Draft) => options.remove?.(record),
    announce: () => announce?.(),
    done: () => closeWindow(),
  })

  const canRemove = !isNew && !!options.remove

  async function save() {
    if (draft.value && !isLocked.value) await saving.submit(draft.value)
  }

  async function remove() {
    if (draft.value && canRemove) await removing.submit(draft.value)
  }

  keyBack()
  void reload()

  return {
    draft,
    failed,
    isDirty,
    isLocked,
    canRemove,
    saving: saving.submitting,
    removing: removing.submitting,
    reload,
    save,
    store,
    remove,
  }
}
