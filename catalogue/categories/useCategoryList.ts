import { listCategories, type CategoryRecord } from '@/controls/categories/categories'
import { useListPage } from '@/core/composables/useListPage'
import { translate } from '@/core/language/language'
import { openTabLayout } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import { addTitle } from './categoryTexts'

/** The categories of one type and the ways into their editor, for the list and the picker. */
export function useCategoryList(Type?: Code, StoreID?: Code) {
  const name = 'data_setting_goods_cate_detail'

  const list = useListPage({
    fetch: () => listCategories(Type, StoreID),
    length: 'all',
    rowKey: ({ CateNO }) => CateNO,
    reloadOn: ['reload_m_catelist'],
  })

  const add = () => openTabLayout({ name, title: addTitle(Type), pageParam: { UpdateFlag: 'I', Type, StoreID } })

  const edit = ({ CateNO, CateDesc }: CategoryRecord) =>
    openTabLayout({
      name,
      title: translate('dataSettingCore007.common.editTitle', { name: CateDesc }),
      pageParam: { UpdateFlag: 'U', Type, CateNO, StoreID },
    })

  return { list, add, edit }
}
