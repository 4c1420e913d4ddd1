import { useEditor } from '@/core/composables/useEditor'
import { useLoaded } from '@/core/composables/useLoaded'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { $config } from '@/core/merchant/merchantConfig'
import { alert } from '@/core/ui/dialogs'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import { writePictures, type EscapedPictureList } from '@/core/values/percentEscape'
import { trackVersions, type SharedVersions } from '@/core/values/versions'
import { findLogFault, mergeServiceLogs, type FollowUpDraft, type LogDemands, type ServiceLogDraft } from './logRules'

/** A service log as the backend stores it. */
export interface ServiceLogContent {
  Memo: string
  BeforePic: EscapedPictureList
  AfterPic: EscapedPictureList
}

/** The note and pictures of a follow-up as the backend stores them. */
export interface FollowUpContent {
  TrackMemo: string
  Pic: EscapedPictureList
}

interface LogOptions<Draft, Content> {
  /** What the form starts with. Without it, the form is empty. */
  given?: Draft
  save: (content: Content) => Promise<unknown>
  /** Tells other pages that the log was saved. */
  announce: () => unknown
}

const tellAndLeave = (message: TextKey, leave: () => unknown) => async () => {
  await alert({ msg: translate(message) })
  await leave()
}

interface ServiceLogOptions extends LogOptions<ServiceLogDraft, ServiceLogContent> {
  /** Apply until the merchant's settings have loaded. */
  fallbackDemands: LogDemands
  /** For a log that exists already: reads it as it is stored now. Returns nothing if it isn't found. */
  findStored?: () => Promise<ServiceLogDraft | undefined>
}

/** The editor for `<ServiceLogEditor>`. */
export function useServiceLogEditor({
  given = { Memo: '', before: [], after: [] },
  fallbackDemands,
  findStored,
  save,
  announce,
}: ServiceLogOptions) {
  const { loaded: merchantConfig, load: loadConfig } = useLoaded($config.getConfig)
  void loadConfig()

  const trackStored = (load: () => Promise<ServiceLogDraft | undefined>): SharedVersions =>
    trackVersions<ServiceLogDraft>({
      current: () => editor.draft.value!,
      load,
      merge: mergeServiceLogs,
      show: (merged) => Object.assign(editor.draft.value!, merged),
      savedFields: (log) => log,
    })

  const editor = useEditor<ServiceLogDraft>({
    load: async () => given,
    versions: findStored && trackStored(findStored),
    check(log) {
      const demands = merchantConfig.value ?? fallbackDemands
      const fault = findLogFault(log, demands)
      if (fault) $toast.text(translate(`workerCore008.service.${fault}`, { count: demands.serviceLogMinLen }))
      return !fault
    },
    save: ({ Memo, before, after }) =>
      save({ Memo: Memo.trim(), BeforePic: writePictures(before), AfterPic: writePictures(after) }),
    announce,
    saved: tellAndLeave('workerCore008.service.saved', closeWindow),
  })
  return editor
}

/** The editor for `<FollowUpEditor>`. `leave` runs after saving, instead of closing the window. */
export const useFollowUpEditor = ({
  given = { memo: '', pictures: [] },
  needsPicture = false,
  save,
  announce,
  leave = closeWindow,
}: LogOptions<FollowUpDraft, FollowUpContent> & { needsPicture?: boolean; leave?: () => unknown }) =>
  useEditor<FollowUpDraft>({
    load: async () => given,
    check({ pictures }) {
      const lacksPicture = needsPicture && !pictures.length
      if (lacksPicture) $toast.fail(translate('workerFinal.track.imageRequired'))
      return !lacksPicture
    },
    save: ({ memo, pictures }) => save({ TrackMemo: memo.trim(), Pic: writePictures(pictures) }),
    announce,
    saved: tellAndLeave('workerFinal.track.saved', leave),
  })
