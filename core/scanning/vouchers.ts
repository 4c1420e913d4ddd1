import { hasCamera } from '../ui/dialogs'
import { booking, bookingAt } from '../booking/booking'
import { createBookkeeper } from '../booking/bookkeeper'
import { translate } from '../language/language'
import { currentSession } from '../backend/session'
import { getShell } from '../shell/shell'
import { plainCode } from '../values/codes'

const PLATFORMS = [
  { type: 1, path: '/douyin/verify', name: 'globalUtils001.utils.douyin' },
  { type: 2, path: '/meituan/verify', name: 'globalUtils001.utils.meituan' },
] as const

/** Reads one code with the full-screen scanner. If the user closes the scanner, the action ends there. */
export function scanCode() {
  return new Promise<string>((resolve) => {
    const shell = getShell()
    const scanner = shell?.modules.get('FNScanner')
    if (!shell || !scanner) return
    const listeners = [
      shell.events.on('resume', () => scanner.onResume?.()),
      shell.events.on('pause', () => scanner.onPause?.()),
    ]
    scanner.openScanner(
      { autorotation: true, isLight: true, isAlbum: true, sound: 'widget://assets/sounds/weixin_scan.wav' },
      ({ eventType, content }) => {
        for (const stop of listeners) stop()
        if (eventType === 'success' && content) resolve(plainCode(content))
      },
    )
  })
}

function choosePlatform() {
  return new Promise<(typeof PLATFORMS)[number]>((resolve) => {
    const title = translate('common.notice')
    const msg = translate('globalUtils001.utils.selectVerifyPlatform')
    const buttons = [...PLATFORMS.map(({ name }) => translate(name)), translate('common.cancel')]
    void getShell()
      ?.ui.confirm({ title, msg, buttons })
      .then(({ button }) => {
        const platform = PLATFORMS[button - 1]
        if (platform) resolve(platform)
      })
  })
}

const bookkeeper = createBookkeeper()

/** Redeems what a customer bought or claimed online. Rejects unless it is recorded; the user has then been told. */
export const redeemOrderCode = (VerificationCode: string) =>
  bookkeeper.book(booking('APP_V2OrderVerification', { VerificationCode }, { about: VerificationCode }))

/**
 * Scans a voucher of an outside platform and verifies it for the current store. Cancelling ends it without a word. With
 * `forOrder`, a voucher that the store has redeemed but not sold anything for gives its price again.
 */
export async function douyin_meituan({ forOrder = false } = {}) {
  await hasCamera(translate('globalUtils001.utils.scanCameraPermission'))
  const { type, path } = await choosePlatform()
  const code = await scanCode()
  const { storeID } = currentSession()
  const request = { url: path, data: { StoreID: storeID, Code: code, ...(forOrder && { ForOrder: 1 }) } }
  const data = await bookkeeper.book(bookingAt<{ payAmount?: number } | null>(request, { about: code }))
  return { type, code, payAmount: data?.payAmount ?? 0 }
}
