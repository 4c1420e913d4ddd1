import { translate } from '../language/language'
import type { SharedVersions } from '../values/versions'
import { alert } from './dialogs'

export const tellChanged = () => alert({ msg: translate('common.changedElsewhere') })

/** For a step that ends something. What others have changed meanwhile is shown first, and the user has to tap again. */
export async function seesAll({ catchUp }: Pick<SharedVersions, 'catchUp'>) {
  const isSeen = await catchUp()
  if (!isSeen) await tellChanged()
  return isSeen
}
