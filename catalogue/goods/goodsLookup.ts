import { searchImages } from '@/controls/pictures/imageSearch'
import { translate } from '@/core/language/language'
import type { $barcode } from '@/core/scanning/barcode'
import { reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { fillFromProduct, type GoodsDraft } from './goodsDraft'
import type { GoodsTexts } from './goodsTexts'

/** Replaces the picture with the first one found for the name. If the search fails or finds none, it stays. */
export async function findPicture(draft: GoodsDraft, texts: GoodsTexts) {
  const name = draft.GoodsDesc
  if (!name.trim()) {
    $toast.text(translate(texts.picture.nameFirst))
    return
  }
  const [url] = (await searchImages(name).catch(reportFailure)) ?? []
  if (url) draft.Url0 = [url]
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
