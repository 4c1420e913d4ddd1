import { httpClient } from '@/core/backend/http'

/** Parameters of the picture search page. */
export interface ImageSearch {
  keyword?: string
  /** Sent back with the picture. Every open page gets the event, and the opener recognises its own by this id. */
  searchID?: string
}

/** The event `image_search_select`. */
export interface FoundImage {
  url: string
  searchID?: string
}

/** Returns the URLs of pictures that fit the keywords, the best first. */
export async function searchImages(keywords: string) {
  const { data } = await httpClient<string[] | null>({ url: '/apiUtils/get_images', params: { keywords } })
  return data ?? []
}
