import { closeMenu, closeScanner, codeTaker, menu, noticesShown, questions } from '../dialogs/state'
import { preparedPictures } from '../media/pictures'
import { giveToBox } from '../scanner/box'
import { deviceSettings } from './settings'

/** The device's share of the controls that tests use in place of a phone. */
export const deviceTestControls = {
  /** The dialog on top, as the page asked for it. */
  dialog() {
    const question = questions.at(-1)
    return question && { title: question.title, msg: question.msg, buttons: question.buttons }
  },
  answer(button: number, text?: string) {
    const question = questions.at(-1)
    question?.answer(button, text ?? question.field?.text)
  },
  pickFromMenu(index: number) {
    const open = menu.value
    closeMenu()
    open?.pick(index)
  },
  /** Every notice since the start. */
  toasts: () => [...noticesShown],
  /** Gives a code to the scanner that is open. */
  scan: (code: string) => (codeTaker.value ? closeScanner(code) : giveToBox(code)),
  /** What the user takes or chooses next, instead of a file. */
  async setNextPicture(dataAddress: string) {
    preparedPictures.push(await (await fetch(dataAddress)).blob())
  },
  setDevice(values: { systemType?: string; systemLanguage?: string }) {
    for (const [name, value] of Object.entries(values)) Object.defineProperty(deviceSettings, name, { value })
  },
}
