import { openFrame } from '@/core/ui/windows'

/** Shows pictures over the whole screen, beginning with one of them. */
export function previewPics(urls: string[], startPosition = 0, title?: string) {
  openFrame({ name: 'cutsom_imagePreview_index', title, pageParam: { urls, startPosition } })
}
