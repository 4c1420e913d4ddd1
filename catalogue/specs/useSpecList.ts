/*
 * Ties a list of units to the tab that edits them: the caller picks the `Type` and the titles, and
 * gets back the list and the way into an existing unit, while adding is only offered as a bar
 * button.
 */
import { useBarButtons } from '@/core/composables/useBarButtons'
import { useListPage } from '@/core/composables/useListPage'
import { textsOf, translate } from '@/core/language/language'
import { openTabLayout } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import { listSpecs, type SpecRecord } from './specs'

/** The units of one type and the ways into their editor, for the list and the picker. */
export function useSpecList(Type: Code | undefined, titles: 'dataSettingCore014.spec' | 'dataSettingCore017.spec') {
  const name = 'data_setting_goods_spec_detail'
  const title = textsOf(titles)

  const list = useListPage({
    fetch: () => listSpecs(Type),
    length: 'all',
    rowKey: ({ SpecNO }) => SpecNO,
    reloadOn: ['reload_m_speclist'],
  })

  const add = () => openTabLayout({ name, title: title('add'), pageParam: { UpdateFlag: 'I', Type } })

  // `Type` is passed along because a `SpecRecord` holds only the number and name, so the editor
  // couldn't learn it from the row.
  const edit = ({ SpecNO, SpecDesc }: SpecRecord) =>
    openTabLayout({
      name,
      title: title('editTitle', { specName: SpecDesc }),
      pageParam: { UpdateFlag: 'U', SpecNO, Type },
    })

  useBarButtons(() => [{ icon: 'toolbar-plus-80', label: translate('common.add'), run: add }])

  return { list, edit }
}
