import { alert } from '@/core/dialogs'
import { translate } from '@/core/language'
import { postOrReload } from './unanswered'

/** For sales that nobody can tell from their repetition: after a lost answer, the user has to look before trying again. */
export const postOrWarn = <Reply>(post: Promise<Reply>) =>
  postOrReload(post, () => alert({ msg: translate('globalCore010.http.timeoutSaving') }))
