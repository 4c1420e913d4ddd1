import { RequestFailure } from '../backend/http'

/**
 * For posts that move money. One that breaks off without an answer may have been carried out all the same, so what it
 * changes is shown anew before anybody tries again.
 */
export async function postOrReload<Reply>(post: Promise<Reply>, reload: () => unknown) {
  try {
    return await post
  } catch (failure) {
    // Only a reply brings data, if only `null`.
    const isAnswered = failure instanceof RequestFailure && failure.data !== undefined
    if (!isAnswered) await reload()
    throw failure
  }
}
