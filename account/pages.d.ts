/*
 * Adds the account pages to the shell's list, each with the parameters it takes.
 */
import type { NoParameters } from '@/core/shell/pages'

/**
 * The import above makes this file a module, so this block extends the existing Pages interface
 * instead of declaring the module anew.
 */
declare module '@/core/shell/pages' {
  interface Pages {
    cutsom_win_title_index: NoParameters
    forget_index: { callingCountryCode?: string }
    help_index: NoParameters
    login2_index: NoParameters
    login_index: NoParameters
    mine_cancel_account_index: NoParameters
    mine_modify_mobile_index: NoParameters
    mine_modify_pwd_index: NoParameters
    mine_notification_settings_index: NoParameters
    policy_privacy: NoParameters
    policy_user: NoParameters
    register_index: NoParameters
    splash_ad_index: { privacyConsentGranted?: boolean; from?: string; name?: string }
  }
}
