import { shallowReactive, shallowRef } from 'vue'
import { stage } from '../windows/area'
import { focusFront } from '../windows/focus'
import { DOUBLE_TAP, recentTap } from '../windows/taps'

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

/** Settles with the user's answer, when the front page has the focus again. */
export function ask(question: Question) {
  guardTap()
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

/** The spot that takes the second half of a double tap. */
export const tapGuard = shallowRef<Record<'left' | 'top', string>>()
let guardEnd: ReturnType<typeof setTimeout> | undefined

/** A dialog has come or gone under the finger. The second half of a double tap is meant for neither it nor the page. */
export function guardTap() {
  const tap = recentTap()
  const area = stage.value?.getBoundingClientRect()
  if (!tap || !area) return
  clearTimeout(guardEnd)
  tapGuard.value = { left: `${tap.x - area.left}px`, top: `${tap.y - area.top}px` }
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
