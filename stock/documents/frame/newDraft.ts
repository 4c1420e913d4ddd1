import { RequestFailure } from '@/core/backend/http'
import { translate } from '@/core/language/language'
import { isAgreed } from '@/core/ui/dialogs'

const MOST_NAMES = 5

/**
 * For lines that are in no stored document, because a colleague has completed or deleted theirs. Returns whether the user
 * wants to go on with them in a new one.
 */
export async function wantsNewDraft(names: string[]) {
  if (!names.length) return false
  const shown = [...names.slice(0, MOST_NAMES), ...(names.length > MOST_NAMES ? ['…'] : [])].join(', ')
  return isAgreed(translate('stockList.keepInNewDraft', { names: shown }))
}

/** The `catch` of reading a document again: one that the backend refuses to show, or doesn't find, was deleted. */
export function asDeleted(failure: unknown): undefined {
  if (failure instanceof RequestFailure && (failure.outcome === 'unknown' || failure.tokenTimeout)) throw failure
}
