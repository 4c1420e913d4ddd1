import { nextTick } from 'vue'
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

  return { queue, finishReading }
}

/** A scan queue in which a code that has to be looked up or asked about steps aside, so that those behind it go on. */
export function useSideQueue() {
  const { queue, finishReading: finishQueue } = useScanQueue()
  const { queue: queueAside, finishReading: finishAside } = useScanQueue()
  /** The codes that have stepped aside. They are handled one after the other. */
  const codesAside: string[] = []

  function stepAside(code: string, step: () => Promise<unknown>) {
    codesAside.push(code)
    queueAside(() => step().finally(() => codesAside.shift()))
  }

  /** For a payment: waits for the codes aside, and then for what they have put into the queue. */
  function queuePayment(step: (hadToWait: boolean) => unknown, hadToWait = false) {
    queue(async () => {
      if (!codesAside.length) return step(hadToWait)
      await finishAside()
      queuePayment(step, true)
    })
  }

  /** Resolves once everything that was scanned is handled. Tells for which code that takes longer. */
  async function finishReading(waitFor: (code: string) => unknown) {
    await finishQueue()
    if (codesAside[0]) waitFor(codesAside[0])
    await finishAside()
    await finishQueue()
  }

  return { queue, stepAside, queuePayment, codesAside, finishReading }
}
