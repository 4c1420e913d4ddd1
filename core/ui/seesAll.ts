import { translate } from '../language/language'
import type { SharedVersions } from '../values/versions'
import { alert } from './dialogs'

/** `details` tell what the user might overlook. */
export const tellChanged = (details: string[] = []) =>
  alert({ msg: [translate('common.changedElsewhere'), details.join('\n')].filter(Boolean).join('\n\n') })

/** For a step that ends something. What others have changed meanwhile is shown first, and the user has to tap again. */
export async function seesAll({ catchUp, clashes }: Pick<SharedVersions, 'catchUp'> & { clashes?: () => string[] }) {
  const isSeen = await catchUp()
  if (!isSeen) await tellChanged(clashes?.())
  return isSeen
}
