import type { Rectangle, ScannerReport } from '@/shell/types'
import { hasCamera } from '@/core/ui/dialogs'
import { getShell } from '@/core/shell/shell'

export const SCAN_SOUND = 'widget://assets/sounds/weixin_scan.wav'

/** A failure is written to the console under the caller's own name for it. */
export function playScanSound(failure: string) {
  getShell()
    ?.media.play(SCAN_SOUND)
    .catch((error: unknown) => console.warn(failure, error))
}

/** False when the user declines; they have been told why the camera is needed. */
export const mayUseCamera = (question: string) =>
  hasCamera(question).then(
    () => true,
    () => false,
  )

const scanner = () => getShell()?.modules.get('hwScanner')

interface Reports {
  code(text: string): void
  closed(): void
  /** For the log. It leaves the codes out: customers pay with some of them. */
  any(report: Omit<ScannerReport, 'result'>): void
}

/**
 * Shows the camera inside a rectangle of this page, where it reads code after code until it is closed. Answers what is
 * missing when it cannot.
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
      else if (result && (status || eventType === 'scan')) reports.code(result)
    },
  )
}

/** Also ends one that another page has left open. */
export function closeScanner() {
  const module = scanner()
  module?.hideCustomizedScanner?.()
  module?.closeCustomizedScanner?.()
}

export const showScanner = (shown: boolean) =>
  shown ? scanner()?.showCustomizedScanner?.() : scanner()?.hideCustomizedScanner?.()

export const lightScanner = (lit: boolean) => scanner()?.switchLight?.({ status: lit ? 'on' : 'off' })
