import { useBarButtons } from '@/core/composables/useBarButtons'
import { useListPage } from '@/core/composables/useListPage'
import { translate } from '@/core/language/language'
import { openTabLayout } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import { listTracks, type TrackTemplateRow } from './followUps'

/** The follow-up templates with their add button, for the list and the picker. Each has its own texts. */
export function useTrackList(Type: Code | undefined, texts: 'dataSettingCore015' | 'dataSettingCore018') {
  const list = useListPage({
    fetch: () => listTracks(Type),
    length: 'all',
    rowKey: ({ TrackTemplateID }) => TrackTemplateID,
    notice: () => ({ text: translate(`${texts}.common.loading`) }),
    reloadOn: ['reload_m_tracklist'],
  })

  const add = () =>
    openTabLayout({
      name: 'data_setting_goods_track_detail',
      title: translate(`${texts}.track.addTemplate`),
      pageParam: { UpdateFlag: 'I', Type },
    })

  const edit = ({ TrackTemplateID, TrackTemplateDesc }: TrackTemplateRow) =>
    openTabLayout({
      name: 'data_setting_goods_track_detail',
      title: translate(`${texts}.track.editTitle`, { templateName: TrackTemplateDesc }),
      pageParam: { UpdateFlag: 'U', TrackTemplateID, Type },
    })

  useBarButtons(() => [{ icon: 'toolbar-plus-80', label: translate(`${texts}.track.addTemplate`), run: add }])

  return { list, edit }
}
