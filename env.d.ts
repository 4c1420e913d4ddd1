/** True in development and test builds only. */
declare const __DEVELOPMENT__: boolean

/** The settings of a build, given in `.env.local` or in the environment. All of them may be missing. */
interface ImportMetaEnv {
  /** The backend's https address; without it the app asks the place that it came from. */
  readonly VITE_API_BASE?: string
  /** Where pictures go: the upload address for mainland China, and the host that serves those of merchants abroad. */
  readonly VITE_QINIU_UPLOAD_ADDRESS?: string
  readonly VITE_AWS_IMAGE_HOST?: string

  /** The app's package ids, for push messages. */
  readonly VITE_APP_ID_IOS?: string
  readonly VITE_APP_ID_ANDROID?: string

  /** The ids of the advertising network. */
  readonly VITE_AD_APP_IOS?: string
  readonly VITE_AD_APP_ANDROID?: string
  readonly VITE_AD_SPLASH_IOS?: string
  readonly VITE_AD_SPLASH_ANDROID?: string
  readonly VITE_AD_BANNER_IOS?: string
  readonly VITE_AD_BANNER_ANDROID?: string

  /** Pages outside the app that it leads to. `_CN` is for merchants in mainland China. */
  readonly VITE_SUPPORT_CHAT?: string
  readonly VITE_SUPPORT_CHAT_CN?: string
  readonly VITE_MANUAL?: string
  readonly VITE_DESKTOP_BASE_URL?: string
  readonly VITE_H5_BASE_URL?: string
  readonly VITE_DESKTOP_DOWNLOAD?: string
  readonly VITE_DESKTOP_DOWNLOAD_CN?: string
  readonly VITE_MINI_APP_REGISTRATION?: string
  readonly VITE_QR_PAYMENT_REGISTRATION?: string

  /** Pictures on the help page. */
  readonly VITE_HELP_GROUP_CODE?: string
  readonly VITE_HELP_KNOWLEDGE_PICTURE?: string
  readonly VITE_HELP_MINI_APP_PICTURE?: string
  readonly VITE_HELP_APP_PICTURE?: string

  /** Pictures that show where a setting appears in the mini app. Without one, its field has no help button. */
  readonly VITE_EXAMPLE_LOGO?: string
  readonly VITE_EXAMPLE_STORE_PICTURE?: string
  readonly VITE_EXAMPLE_BUSINESS_HOURS?: string
  readonly VITE_EXAMPLE_EMPLOYEE_PHOTO?: string

  /** The pictures of the two guides on the Meituan page, each a list of addresses separated by spaces. */
  readonly VITE_MEITUAN_STORE_GUIDE?: string
  readonly VITE_MEITUAN_ACCOUNT_GUIDE?: string

  /** For the backup by e-mail: the mail service's site, and the four pictures of its guide, separated by spaces. */
  readonly VITE_BACKUP_MAIL_SITE?: string
  readonly VITE_BACKUP_GUIDE_PICTURES?: string

  /** The delivery aggregator's order console, and its pictures. A picture that is not set is left out. */
  readonly VITE_DELIVERY_CONSOLE?: string
  readonly VITE_DELIVERY_SUPPORT_CODE?: string
  readonly VITE_DELIVERY_ANDROID_CODE?: string
  readonly VITE_DELIVERY_IOS_CODE?: string
  readonly VITE_DELIVERY_COMPANIES_PICTURE?: string

  /** The app's filing number on the "Me" tab, and the site where it can be looked up. */
  readonly VITE_FILING_NUMBER?: string
  readonly VITE_FILING_LOOKUP?: string

  /** The account that may sign in as others from the older "Me" tab. */
  readonly VITE_MAINTENANCE_ACCOUNT?: string
}

declare module 'virtual:texts' {
  const loaders: Record<string, () => Promise<{ default: import('@/i18n/merge').Catalogue }>>
  export default loaders
}
