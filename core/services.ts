import 'vant/es/toast/style'
import './kitKeys'

import type { App } from 'vue'
import { $csjSplashAd, $zyGromoreAd } from './advertising'
import { $bagde } from './badge'
import { $barcode } from './barcode'
import { $calendar } from './calendar'
import { $cloudPrint } from './cloudPrint'
import { dayjs } from './dates'
import { $emp_config } from './employeeConfig'
import { $empPower } from './employeePower'
import { $frame } from './frame'
import { brandContent, brandText, i18nState, localeOptions, translate } from './language'
import { $manager_page } from './managerPage'
import { resolveCurrencySymbol } from './merchantBrandRules'
import { $config } from './merchantConfig'
import { $pay } from './pay'
import { $reloadPage } from './reloadPage'
import { $session, readSession } from './session'
import { $addMenu, $loading, $refreshHeader } from './shellServices'
import { caretToEndOnTap } from './tapFocus'
import { $tempPrefs } from './tempPrefs'
import { $toast } from './toast'
import { $toolbar_config } from './toolbarConfig'
import { $upload } from './upload'
import { $utils } from './utils'

// A function, since the services may still be loading when this module runs.
const services = () => ({
  $t: translate,
  $brandText: brandText,
  $brandContent: brandContent,
  $i18nState: i18nState,
  $localeOptions: localeOptions,
  $dayjs: dayjs,
  $utils,
  $toast,
  $pay,
  $frame,
  $session,
  $empPower,
  $config,
  $bagde,
  $calendar,
  $addMenu,
  $loading,
  $refreshHeader,
  $reloadPage,
  $emp_config,
  $manager_page,
  $toolbar_config,
  $cloudPrint,
  $upload,
  $tempPrefs,
  $zyGromoreAd,
  $csjSplashAd,
  $barcode,
  /** Read anew each time, so that a changed session shows at once. */
  get $currencySymbol() {
    return resolveCurrencySymbol(readSession())
  },
})

type Services = ReturnType<typeof services>

declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type -- joins the members to the templates' own
  interface ComponentCustomProperties extends Services {}
}

/** Gives every template the services that scripts import. */
export function installServices(app: App) {
  Object.defineProperties(app.config.globalProperties, Object.getOwnPropertyDescriptors(services()))
  caretToEndOnTap()
}
