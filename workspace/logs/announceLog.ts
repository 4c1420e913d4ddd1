import { $reloadPage } from '@/core/navigation/reloadPage'
import { sendEvent } from '@/core/shell/shell'

/** Reloads the lists of that kind of log, and the badges that count them. */
export function announceLog(kind: 'service' | 'track') {
  sendEvent('reload_home_badge')
  return kind === 'service' ? $reloadPage.workerServiceLogIndex() : $reloadPage.workerTrackLogIndex()
}
