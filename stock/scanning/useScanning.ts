import { computed, ref, shallowRef } from 'vue'
import type CameraScannerPopup from '@/controls/scanner/CameraScannerPopup.vue'
import { useScanGun } from '@/core/scanning/scanGun'
import { logFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'

/** What a code stands for. With several choices, `message` asks the user to pick one. */
export type Found<Choice> = { failure: string } | { choices: Choice[]; message: string }

type Camera = InstanceType<typeof CameraScannerPopup>

interface ScanSteps<Choice, Line> {
  /** Whether the scan gun is listened to. */
  isReady: () => boolean
  /** Runs before the camera opens and for each code of the gun. Tells the user what is missing and returns `false`. */
  prepare: () => boolean
  lookUp: (code: string) => Promise<Found<Choice>>
  /** Shown when `lookUp` fails. */
  failedText: () => string
  /** Returns the document's line for a choice, or a new line that is not in the document yet. */
  lineFor: (choice: Choice) => { line: Line; message: string }
  /** Brings a confirmed line into view. */
  reveal: (line: Line) => unknown
  /** Whether a code from the gun beeps too while the panel is closed. */
  alwaysBeeps?: boolean
}

export type Scanning<Choice = unknown, Line = unknown> = ReturnType<typeof useScanning<Choice, Line>>

/**
 * Takes goods into a document by scan gun or camera, for `<ScanPanel>`. One code is handled at a time: it is looked up,
 * the user chooses if it stands for several records, and types a quantity. Codes from the gun wait for their turn. Those
 * from the camera don't, because it reads the same code again and again.
 */
export function useScanning<Choice, Line>(steps: ScanSteps<Choice, Line>) {
  let camera: Camera | null = null
  const usesCamera = ref(false)
  const scanLoading = ref(false)
  const code = ref('')
  const message = ref('')
  const choices = shallowRef<Choice[]>([])
  const line = shallowRef<Line>()
  const waiting = ref<string[]>([])
  let lastConfirmed: Line | undefined
  /** Numbers the lookups, so that the answer to an abandoned one is ignored. */
  let lookups = 0

  const inputPanelVisible = computed(() => !!line.value || choices.value.length > 0)
  const visible = computed(() => usesCamera.value || inputPanelVisible.value)
  /** Whether something was scanned that is not in the document yet. */
  const isPending = computed(() => scanLoading.value || inputPanelVisible.value)

  function showFailure(text: string) {
    if (usesCamera.value && !waiting.value.length) camera?.showResult(text)
    else $toast.fail(text)
  }

  function choose(choice: Choice) {
    const found = steps.lineFor(choice)
    choices.value = []
    line.value = found.line
    message.value = found.message
  }

  function show(found: Found<Choice>) {
    if ('failure' in found) return showFailure(found.failure)
    if (visible.value || steps.alwaysBeeps) camera?.playScanSound()
    if (usesCamera.value) camera?.closeCamera()
    message.value = found.message
    const [first, second] = found.choices
    if (first && !second) choose(first)
    else choices.value = found.choices
  }

  async function handleScanGoods(scanned: string) {
    const thisLookup = ++lookups
    scanLoading.value = true
    const found = await steps.lookUp(scanned).catch((error: unknown) => {
      logFailure(error)
      return { failure: steps.failedText() }
    })
    if (thisLookup !== lookups) return
    scanLoading.value = false
    code.value = scanned
    show(found)
    takeNext()
  }

  function takeNext() {
    const next = isPending.value ? undefined : waiting.value.shift()
    if (next) void handleScanGoods(next)
  }

  useScanGun({
    isReady: steps.isReady,
    dropsStrayKeys: true,
    read(typed) {
      if (!typed.trim() || !steps.prepare()) return
      waiting.value.push(typed.trim())
      takeNext()
    },
  })

  function readByCamera(read: string) {
    if (read.trim() && !isPending.value) void handleScanGoods(read.trim())
  }

  function openGoodsScanner() {
    if (!steps.prepare() || visible.value) return
    usesCamera.value = true
    void camera?.open()
  }

  function clearEntry() {
    line.value = undefined
    choices.value = []
  }

  /** Closes the panel without taking what it shows. Codes that wait are still handled. */
  function close() {
    clearEntry()
    if (usesCamera.value) camera?.close(false)
    usesCamera.value = false
    if (lastConfirmed) steps.reveal(lastConfirmed)
    lastConfirmed = undefined
    takeNext()
  }

  /** Goes on to the next code, once the editor has taken the quantity into this line. */
  function confirmed(taken: Line) {
    lastConfirmed = taken
    if (!usesCamera.value) return close()
    clearEntry()
    void camera?.open()
    takeNext()
  }

  const attachCamera = (box: Camera | null) => void (camera = box)
  const discardWaiting = () => void (waiting.value = [])

  /** Forgets all that is under way: for when the document's warehouse changes. */
  function reset() {
    lookups++
    scanLoading.value = false
    lastConfirmed = undefined
    discardWaiting()
    close()
  }

  const state = { visible, inputPanelVisible, isPending, code, message, choices, line, waiting }
  return { ...state, attachCamera, openGoodsScanner, readByCamera, choose, confirmed, close, discardWaiting, reset }
}
