import { searchImages } from '@/controls/pictures/imageSearch'
import { translate } from '@/core/language/language'
import type { $barcode } from '@/core/scanning/barcode'
import { reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { fillFromProduct, type GoodsDraft } from './goodsDraft'
import type { GoodsTexts } from './goodsTexts'

/**
 * Replaces the picture with the first one found for the name. It stays if the search fails or finds none, and also if
 * the user has meanwhile chosen a picture or gone on to another name.
 */
export async function findPicture(draft: GoodsDraft, texts: GoodsTexts) {
  const name = draft.GoodsDesc
  if (!name.trim()) {
    $toast.text(translate(texts.picture.nameFirst))
    return
  }
  const [shown] = draft.Url0
  const found = await searchImages(name).catch(reportFailure)
  if (!found || draft.GoodsDesc !== name || draft.Url0[0] !== shown) return
  if (found[0]) draft.Url0 = [found[0]]
  else $toast.text(translate('dataGoodsCore001.detail.noImageFound'))
}

/** Fills the draft from a barcode lookup. A product that comes without a picture gets one by its name. */
export async function takeProduct(
  draft: GoodsDraft,
  reply: Awaited<ReturnType<typeof $barcode.query>>,
  texts: GoodsTexts,
) {
  const product = reply?.data ?? reply
  if (!product) return
  fillFromProduct(draft, product)
  if (!product.Url) await findPicture(draft, texts)
}
