import { searchImages } from '@/controls/pictures/imageSearch'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf, translate } from '@/core/language/language'
import { alert } from '@/core/ui/dialogs'
import type { Code } from '@/core/values/codes'
import type { ProductListState } from '../products/useProductList'
import { saveGoodsPictures, type GoodsRow } from './goods'
import { missingPictures } from './missingPictures'

/** Returns the action that finds and saves pictures for the next few goods without one. */
export function useAutoPictures(list: ProductListState<GoodsRow>) {
  const text = textsOf('dataGoodsCore001.list')
  const searched = new Set<Code>()
  const missing = () => missingPictures(list.rows.value, searched)

  const { submit } = useSubmit({
    loaded: list.finished,
    async check() {
      if (missing().count) return true
      await alert({ msg: text('allHaveImages') })
      return false
    },
    busyText: () => translate('dataGoodsCore001.common.loading'),
    async post() {
      const { count, next } = missing()
      const results = await Promise.all(
        next.map(async ({ GoodsID, GoodsDesc }) => ({ GoodsID, Url: (await searchImages(GoodsDesc))[0] ?? '' })),
      )
      const found = results.filter(({ Url }) => Url)
      if (found.length) await saveGoodsPictures(found)
      for (const { GoodsID } of next) searched.add(GoodsID)
      return count
    },
    async done(count) {
      await list.refresh()
      await alert({ msg: text('missingImages', { count }) })
    },
  })

  return submit
}
