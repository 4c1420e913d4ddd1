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
