import type { Rectangle, ScannerReport } from '@/shell/types'
import { hasCamera } from '@/core/ui/dialogs'
import { getShell } from '@/core/shell/shell'
import { plainCode } from '@/core/values/codes'

export const SCAN_SOUND = 'widget://assets/sounds/weixin_scan.wav'

/** `failure` is the prefix of the console warning if the sound can't be played. */
export function playScanSound(failure: string) {
  getShell()
    ?.media.play(SCAN_SOUND)
    .catch((error: unknown) => console.warn(failure, error))
}

/** Resolves to false if the user refuses the camera. The reason has already been shown. */
export const mayUseCamera = (question: string) =>
  hasCamera(question).then(
    () => true,
    () => false,
  )

const scanner = () => getShell()?.modules.get('hwScanner')

interface Reports {
  code(text: string): void
  closed(): void
  camera?(works: boolean): void
  /** For the log. It leaves the codes out: customers pay with some of them. */
  any(report: Omit<ScannerReport, 'result'>): void
}

/**
 * Shows the camera inside a rectangle of this page, where it reads code after code until it is closed. If the shell has
 * no such scanner, returns what is missing.
 */
export function openScanner(options: { rect: Rectangle; sound?: string }, reports: Reports) {
  const module = scanner()
  if (!module) return { reason: 'module_missing' } as const
  const operation = module.customizedScannerNew ? 'customizedScannerNew' : 'customizedScanner'
  if (!module[operation]) return { reason: 'method_missing', operations: Object.keys(module) } as const
  module[operation](
    {
      formatType: 'ALL',
      fixedOn: getShell()?.page.frameName,
      fixed: true,
      isShowClose: false,
      isShowLight: false,
      isShowScanDesc: false,
      scanUIStyle: 0,
      maskColor: 'rgba(0,0,0,0)',
      ...options,
    },
    ({ eventType, status, result }) => {
      reports.any({ eventType, status })
      if (eventType === 'close') reports.closed()
      else if (eventType === 'camera') reports.camera?.(!!status)
      else if (result && (status || eventType === 'scan')) reports.code(plainCode(result))
    },
  )
}

/** Closes the scanner, even if another page opened it. */
export function closeScanner() {
  const module = scanner()
  module?.hideCustomizedScanner?.()
  module?.closeCustomizedScanner?.()
}

export const showScanner = (shown: boolean) =>
  shown ? scanner()?.showCustomizedScanner?.() : scanner()?.hideCustomizedScanner?.()

export const lightScanner = (lit: boolean) => scanner()?.switchLight?.({ status: lit ? 'on' : 'off' })
