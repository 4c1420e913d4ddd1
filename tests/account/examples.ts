/*
 * Lists the account pages with their example settings. `satisfies` checks the entries without
 * widening their type; only the splash page closes itself.
 */
import type { Examples } from '../support'

export default {
  cutsom_win_title_index: {},
  forget_index: {},
  help_index: {},
  login2_index: {},
  login_index: {},
  mine_cancel_account_index: {},
  mine_modify_mobile_index: {},
  mine_modify_pwd_index: {},
  mine_notification_settings_index: {},
  policy_privacy: {},
  policy_user: {},
  register_index: {},
  splash_ad_index: { closesItself: true },
} satisfies Examples
