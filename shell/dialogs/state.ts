import { shallowReactive, shallowRef } from 'vue'
import { stage } from '../windows/area'
import { focusFront } from '../windows/focus'
import { DOUBLE_TAP } from '../windows/stack'

export interface Question {
  title?: string
  msg?: string
  /** A text to type in; the first button takes it. */
  field?: { text: string; type: 'text' | 'number' }
  buttons: string[]
  /** The button that goes ahead, counted from 1. */
  leading?: number
  /** Going ahead destroys something. */
  danger?: boolean
  /** The front page hears what is typed, as far as a scan gun types it. */
  hearsScans?: boolean
  /** Comes up from below, and its last button is also meant by a tap beside it. */
  sheet?: boolean
}

export interface Answer {
  /** Counted from 1. */
  button: number
  text: string
}

export interface OpenQuestion extends Question {
  id: number
  answer(button: number, text?: string): void
}

/** Dialogs that wait for an answer, the newest on top. */
export const questions = shallowReactive<OpenQuestion[]>([])

let lastId = 0

/** Where a page was tapped last. A question may open under the second half of a double tap. */
let lastTap: { point: DOMRect; time: number } | undefined

export function notePageTap(event: MouseEvent) {
  const frame = (event.view?.frameElement as Element | null)?.getBoundingClientRect()
  if (frame)
    lastTap = {
      point: new DOMRect(frame.left + event.clientX - 24, frame.top + event.clientY - 24, 48, 48),
      time: Date.now(),
    }
}

/** Settles with the user's answer, when the front page has the focus again. */
export function ask(question: Question) {
  const tapped = lastTap && Date.now() - lastTap.time < DOUBLE_TAP && lastTap.point
  if (tapped && stage.value) guardTaps(tapped, stage.value.getBoundingClientRect())
  return new Promise<Answer>((resolve) => {
    const open: OpenQuestion = {
      ...question,
      id: ++lastId,
      answer(button, text = '') {
        const place = questions.indexOf(open)
        if (place < 0) return // a second tap
        questions.splice(place, 1)
        returnFocus()
        resolve({ button, text })
      },
    }
    questions.push(open)
  })
}

export interface Notice {
  msg: string
  place: 'middle' | 'bottom'
}

export const notice = shallowRef<Notice>()
export const noticesShown: string[] = []
let noticeEnd: ReturnType<typeof setTimeout> | undefined

/** Shows a notice in place of the last one. */
export function notify(msg: string, duration = 2000, place: Notice['place'] = 'bottom') {
  clearTimeout(noticeEnd)
  notice.value = { msg, place }
  noticeEnd = setTimeout(endNotice, duration)
  if (__DEVELOPMENT__) noticesShown.push(msg)
}

export const endNotice = () => void (notice.value = undefined)

/** Where a dialog was answered a moment ago. It takes the second half of a double tap, which is not for the page below. */
export const tapGuard = shallowRef<Record<'left' | 'top' | 'width' | 'height', string>>()
let guardEnd: ReturnType<typeof setTimeout> | undefined

export function guardTaps(button: DOMRect, stage: DOMRect) {
  clearTimeout(guardEnd)
  tapGuard.value = {
    left: `${button.left - stage.left}px`,
    top: `${button.top - stage.top}px`,
    width: `${button.width}px`,
    height: `${button.height}px`,
  }
  guardEnd = setTimeout(() => (tapGuard.value = undefined), DOUBLE_TAP)
}

export interface Progress {
  text: string
  modal: boolean
}

export const progress = shallowRef<Progress>()

export interface Menu {
  titles: string[]
  x: number
  y: number
  width: number
  height: number
  /** What the menu has to stay inside of. */
  area: { width: number; height: number }
  pick(index: number): void
}

export const menu = shallowRef<Menu>()

export function closeMenu() {
  menu.value = undefined
  returnFocus()
}

/** Takes the code of the full-screen scanner, or nothing when the user closes it. */
export type CodeTaker = (code: string | undefined) => void

export const codeTaker = shallowRef<CodeTaker>()

export function closeScanner(code?: string) {
  const take = codeTaker.value
  codeTaker.value = undefined
  returnFocus()
  take?.(code)
}

/** Opens the app again after the user has closed it. */
export const reopenApp = shallowRef<() => void>()

/** Whether something above the windows keeps taps and keys to itself. */
export const hasOverlay = () => !!(questions.length || menu.value || codeTaker.value || reopenApp.value)

function returnFocus() {
  if (!hasOverlay()) focusFront()
}
