import 'vant/es/toast/style'
import './kitKeys'

import type { App } from 'vue'
import { $csjSplashAd, $zyGromoreAd } from '../advertising/advertising'
import { $bagde } from '../workbench/badge'
import { $barcode } from '../scanning/barcode'
import { $calendar } from '../navigation/calendar'
import { $cloudPrint } from '../orders/cloudPrint'
import { dayjs } from '../values/dates'
import { $emp_config } from '../merchant/employeeConfig'
import { $empPower } from '../merchant/employeePower'
import { $frame } from '../backend/frame'
import { brandContent, brandText, i18nState, localeOptions, translate } from '../language/language'
import { $manager_page } from '../navigation/managerPage'
import { resolveCurrencySymbol } from '../region/merchantBrandRules'
import { $config } from '../merchant/merchantConfig'
import { $pay } from '../orders/pay'
import { $reloadPage } from '../navigation/reloadPage'
import { $session, readSession } from '../backend/session'
import { $addMenu, $loading, $refreshHeader } from '../ui/shellServices'
import { caretToEndOnTap } from './tapFocus'
import { $tempPrefs } from '../shell/tempPrefs'
import { $toast } from '../ui/toast'
import { $toolbar_config } from '../workbench/toolbarConfig'
import { $upload } from '../pictures/upload'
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
