import 'vant/es/toast/style'
import './kitKeys'

import type { App } from 'vue'
import { dayjs } from '../values/dates'
import { i18nState, translate, sessionChanges } from '../language/language'
import { currencySign } from '../region/merchantBrandRules'
import { readSession } from '../backend/session'
import { takeAllDigits } from './plainInput'
import { caretToEndOnTap } from './tapFocus'
import { $toast } from '../ui/toast'

// This is a function because the services may still be loading when this module runs.
const services = () => ({
  $t: translate,
  $i18nState: i18nState,
  $dayjs: dayjs,
  $toast,
  /** Read again each time, so that a changed session shows at once. */
  get $currencySymbol() {
    void sessionChanges.value
    return currencySign(readSession())
  },
})

type Services = ReturnType<typeof services>

declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type -- joins the members to the templates' own
  interface ComponentCustomProperties extends Services {}
}

/** Gives every template the few services that most of them use. Every page loads these, so the others are imported. */
export function installServices(app: App) {
  Object.defineProperties(app.config.globalProperties, Object.getOwnPropertyDescriptors(services()))
  caretToEndOnTap()
  takeAllDigits()
}
