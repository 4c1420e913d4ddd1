import { translate } from '@/core/language/language'
import { openFrame } from '@/core/ui/windows'

/** Shows pictures over the whole screen, beginning with one of them. */
export function previewPics(urls: string[], startPosition = 0, title = translate('globalComp002.upload.preview')) {
  openFrame({ name: 'cutsom_imagePreview_index', title, pageParam: { urls, startPosition } })
}
