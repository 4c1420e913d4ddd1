import { nextTick } from 'vue'
import { useShellEvent } from '@/core/shell/shell'
import { reportFailure } from '@/core/ui/failures'

/** Handles what a till scans in turn, so that no code is lost while the one before is looked up. */
export function useScanQueue() {
  let reading = Promise.resolve()

  function queue(step: () => unknown) {
    // What a step has set off, such as a payment, reaches the other components with the next tick.
    reading = reading
      .then(step)
      .catch(reportFailure)
      .then(() => nextTick())
  }

  /** Resolves once everything that was scanned is handled, also what is scanned in the meantime. */
  async function finishReading(): Promise<void> {
    const last = reading
    await last
    if (reading !== last) await finishReading()
  }

  let goOn = () => {}
  useShellEvent('viewappear', () => goOn())

  /** Resolves when the user is back from the editor of new goods. The next code may be unknown too, and ask over it. */
  const untilBack = () => new Promise<void>((resolve) => (goOn = resolve))

  return { queue, finishReading, untilBack }
}
