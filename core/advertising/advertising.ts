/*
 * Decides whether a merchant sees advertisements and hands the work to native modules that the
 * shell supplies by name. Every way of showing one depends on the merchant's country of
 * registration, and the splash ones also on the age of the account. `$csjSplashAd` starts its
 * module on demand, shares that start among its callers and puts time limits on the module's
 * callbacks. The splash and banner of `$zyGromoreAd` do nothing until its `init` has stored the
 * module in `mediation`. The times of the last showings live in module variables, so they begin at
 * zero whenever the script is loaded anew.
 */
import type { AdvertisingModule } from '@/shell/types'
import { dayjs } from '../values/dates'
import { isChinaMerchant, merchantBrandName } from '../region/merchantBrandRules'
import { isPrivacyAgreed } from '../shell/privacyConsent'
import { readSession } from '../backend/session'
import { getShell } from '../shell/shell'
import { openWin } from '../ui/windows'

type AdResult = Record<string, unknown> | undefined

/**
 * The checks use `<`: 29 whole days still count as new, 30 do not.
 */
const NEW_ACCOUNT_DAYS = 30
const INIT_LIMIT = 4000
/**
 * In milliseconds, and 500 more than the `timeout` of 4000 that `showSplash` hands to the module.
 * It starts after the wait for `init`, so a first showing may take up to 4000 + 4500 ms to answer.
 */
const SPLASH_LIMIT = 4500
const RESUME_INTERVAL = 180_000
const WINDOW_INTERVAL = 600_000

const env = import.meta.env
/** What the outside ad network knows the app and its places by, for each phone system. */
export const adIds = () =>
  getShell()?.device.systemType.toLowerCase() === 'ios'
    ? { appId: env.VITE_AD_APP_IOS, splash: env.VITE_AD_SPLASH_IOS, banner: env.VITE_AD_BANNER_IOS }
    : { appId: env.VITE_AD_APP_ANDROID, splash: env.VITE_AD_SPLASH_ANDROID, banner: env.VITE_AD_BANNER_ANDROID }

/**
 * The result is `undefined` on purpose: `showSplash` returns it directly as its answer, or lets
 * `??` pass over it to another one.
 */
function log(step: string, details?: unknown): undefined {
  console.info(step, ...(details === undefined ? [] : [JSON.stringify(details)]))
}

/** Whole days since the merchant registered. */
function daysAgo() {
  const created = dayjs(readSession()?.createDate ?? null)
  // Without a valid date the account counts as 0 days old, so the merchant is treated as new and
  // gets no splash.
  return created.isValid() ? dayjs().diff(created, 'day') : 0
}

const isMainland = () => isChinaMerchant(readSession()?.registerCountry)

/** Why this merchant or page gets no ads, if there is a reason. */
function refusal() {
  // Consent comes first, so its reason wins when both apply. With neither, the function returns
  // `undefined`, which the `??` in `init` needs to go on.
  if (!isPrivacyAgreed()) return { skipped: true, reason: 'privacy_not_agreed' }
  if (!isMainland()) return { skipped: true, reason: 'non_china_merchant' }
}

/** Returns the module's reply, or `late` if it takes too long. */
function within(limit: number, late: AdResult, start: (settle: (result: AdResult) => void) => void) {
  let timer: ReturnType<typeof setTimeout>
  return new Promise<AdResult>((resolve) => {
    // Only the first call of `resolve` counts. A module that answers after the limit changes
    // nothing, and one that answers in time has its timer cleared below.
    timer = setTimeout(() => resolve(late), limit)
    start(resolve)
  }).finally(() => clearTimeout(timer))
}

const splashModule = () => getShell()?.modules.get('csjSplashAd')

async function startSplashModule(): Promise<AdResult> {
  const accountDays = daysAgo()
  const skip = (reason: string, details = {}) => {
    log('csjSplashAd_init_skip:', { reason, ...details })
    return { skipped: true, reason, ...details }
  }
  if (accountDays < NEW_ACCOUNT_DAYS) return skip('new_user', { accountDays })
  const init = splashModule()?.init
  if (!init) return skip('module_missing')
  log('csjSplashAd_init_start:', { accountDays })
  try {
    return await within(INIT_LIMIT, { timeout: true, reason: 'init_timeout' }, (settle) =>
      init({ appId: adIds().appId, debug: false, supportMultiProcess: false }, (answer, error) => {
        log(error ? 'csjSplashAd_init_error:' : 'csjSplashAd_init:', error ?? answer)
        // An empty answer counts as a successful start: `{}` has none of the fields at which
        // `showSplash` stops.
        settle(error ? { error } : (answer ?? {}))
      }),
    )
  } catch (error) {
    return { error }
  } finally {
    // Runs after an answer, an error and a time-out alike, so a module that stays silent cannot
    // hold the launch view.
    getShell()?.device.hideLaunchView()
  }
}

/**
 * Keeps the first outcome, be it a skip or a time-out, so later calls get the same one without
 * another start.
 */
let starting: Promise<AdResult> | undefined
let showing = false
let lastResume = 0

/** Full-screen ads when the app starts and returns, for merchants in mainland China after their first month. */
export const $csjSplashAd = {
  daysAgo,

  // The refusal is worked out on every call and not stored, so consent given later lets the next
  // call start the module. `??=` stores the promise before it settles, so calls at the same time
  // share it.
  init: async (): Promise<AdResult> => refusal() ?? (starting ??= startSplashModule()),

  async showSplash({ trigger = 'manual', markResumeTime = false } = {}): Promise<AdResult> {
    const skip = (reason: string, details = {}): undefined =>
      log('csjSplashAd_showSplash_skip:', { reason, trigger, ...details })
    const refused = refusal()
    // `skip` logs and gives `undefined`, so the caller receives the refusal itself. The skips
    // below answer `undefined`.
    if (refused) return skip(refused.reason) ?? refused
    const accountDays = daysAgo()
    if (accountDays < NEW_ACCOUNT_DAYS) return skip('new_user', { accountDays })
    if (showing) return skip('showing')
    const elapsedMs = Date.now() - lastResume
    // With a mark 120,000 ms old a resume is skipped, with one 180,000 ms old it goes on. A mark
    // of 0 means none yet, so the first resume passes.
    if (trigger === 'resume' && lastResume && elapsedMs < RESUME_INTERVAL) {
      return skip('resume_interval', { elapsedMs, intervalMs: RESUME_INTERVAL })
    }
    // Set before the attempt, so one that fails starts the interval too.
    if (trigger === 'resume' || markResumeTime) lastResume = Date.now()

    log('csjSplashAd_showSplash_start:', { accountDays, trigger })
    // Set before the first `await`; otherwise a second call could slip in while the module is
    // still starting.
    showing = true
    try {
      const ready = await $csjSplashAd.init()
      log('csjSplashAd_showSplash_after_init:', ready)
      if (ready?.timeout || ready?.error || ready?.skipped) return ready
      const { showSplash, showSplashAd } = splashModule() ?? {}
      const show = showSplash ?? showSplashAd
      if (!show) return
      const shown = await within(SPLASH_LIMIT, { timeout: true }, (settle) =>
        show({ codeId: adIds().splash, timeout: 4000 }, (answer, error) => {
          log(error ? 'csjSplashAd_showSplash_error:' : 'csjSplashAd_showSplash:', error ?? answer)
          // The module may call back several times. Events other than `close` are only logged, and
          // the wait goes on until the close, an error or the limit.
          if (error) settle({ error })
          else if (!answer || answer.event === 'close') settle(answer)
        }),
      )
      if (shown?.timeout) log('csjSplashAd_showSplash_timeout:', { trigger })
      return shown
    } finally {
      showing = false
    }
  },

  showSplashWin() {
    const refused = refusal()
    const accountDays = daysAgo()
    const reason = refused?.reason ?? (accountDays < NEW_ACCOUNT_DAYS ? 'new_user' : undefined)
    if (reason) {
      log('csjSplashAd_showSplashWin_skip:', { reason, ...(!refused && { accountDays }) })
      return reason === 'non_china_merchant' ? refused : undefined
    }
    log('csjSplashAd_showSplashWin_start')
    openWin({
      name: 'splash_ad_index',
      background: 'transparent',
      slidBackEnabled: false,
      pageParam: { from: 'csjSplashAd', privacyConsentGranted: true },
    })
  },

  // Answers through the callback even without a module: -2 for missing consent, -3 for the
  // country, -1 for a missing module or function.
  getSdkVersion(report: (answer: unknown, error?: object) => void) {
    const reason = refusal()?.reason
    const getSdkVersion = splashModule()?.getSdkVersion
    if (reason) report(null, { code: reason === 'privacy_not_agreed' ? -2 : -3, msg: reason })
    else if (getSdkVersion) getSdkVersion({}, report)
    else report(null, { code: -1, msg: 'csjSplashAd module missing' })
  },
}

let mediation: AdvertisingModule | undefined
let lastWindow = 0

/** Ads of several networks through one module. */
export const $zyGromoreAd = {
  daysAgo,

  get zyGromoreAd() {
    return mediation
  },

  get zyGromoreAd_latTime() {
    return lastWindow
  },

  init() {
    const accountDays = daysAgo()
    if (!isMainland() || accountDays < NEW_ACCOUNT_DAYS) return
    log('_daysAgo:', accountDays)
    mediation = getShell()?.modules.get('zyGromoreAd')
    const appName = merchantBrandName(readSession()?.registerCountry)
    mediation?.adInit?.({ appId: adIds().appId, appName, debug: false }, () => {
      mediation?.adGetVersions?.({}, (versions) => log('zyGromoreAd_version:', versions))
      getShell()?.device.hideLaunchView()
    })
  },

  async showSplash(): Promise<AdResult> {
    if (!isMainland()) return { skipped: true, reason: 'non_china_merchant' }
    const show = mediation?.adShowSplash
    if (!show || daysAgo() < NEW_ACCOUNT_DAYS) return
    return new Promise((resolve) => {
      // Both a failure and the end of the advertisement come here, so the page's own splash box
      // disappears either way.
      const end = () => {
        document.getElementById('splash_box')?.style.setProperty('display', 'none')
        resolve(undefined)
      }
      const rect = { x: 0, y: 0, w: 0, h: 0 }
      show(
        { codeId: adIds().splash, rect, fixedOn: '', fixed: true, userId: '', timeOut: 5, logoH: 0 },
        ({ status, result }) => {
          log('zyGromoreAd_showSplash：', { status, result })
          if (!status) return end()
          if (result === '展示') getShell()?.device.setFullScreen(true)
          // Results other than closing ('关闭') and skipping ('跳过') leave the promise pending,
          // because the advertisement is still on the screen.
          if (result !== '关闭' && result !== '跳过') return
          getShell()?.device.setFullScreen(false)
          end()
        },
      )
    })
  },

  showBanner() {
    const show = mediation?.adShowBanner
    const page = getShell()?.page
    if (!show || !page || !isMainland()) return
    // Keeps the proportions 320 to 50: a window 360 wide gets a banner 56.25 high.
    const rect = { x: 0, y: 0, w: page.windowWidth, h: (page.windowWidth * 50) / 320 }
    const options = { tag: '', codeId: adIds().banner, rect, fixedOn: page.frameName, fixed: false }
    log('zyGromoreAd_adShowBanner:', options)
    show(options, (answer) => log('zyGromoreAd_adShowBanner:', answer))
  },

  /** The first call opens no advertisement. Later calls open one at most every ten minutes. */
  showSplashWin() {
    if (!isMainland() || daysAgo() < NEW_ACCOUNT_DAYS) return
    const opened = lastWindow && Date.now() - lastWindow >= WINDOW_INTERVAL
    if (opened) openWin({ name: 'splash_ad_index', background: 'transparent', pageParam: { name: 'test' } })
    // The first call only starts the clock. A call five minutes later leaves the mark alone, so
    // one after ten minutes still opens the window and sets the mark anew.
    if (opened || !lastWindow) lastWindow = Date.now()
  },
}
