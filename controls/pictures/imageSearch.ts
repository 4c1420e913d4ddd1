/** Parameters of the picture search page. */
export interface ImageSearch {
  keyword?: string
  /** Comes back with the picture: every open page hears the answer, and only the opener takes it. */
  searchID?: string
}

/** The event `image_search_select`. */
export interface FoundImage {
  url: string
  searchID?: string
}
