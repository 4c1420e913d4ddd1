import { closeMenu, closeScanner, codeTaker, menu, questions, reopenApp } from './state'

/**
 * What lies above the windows has the back key first: a menu or a scanner closes, a dialog ignores the key, since only
 * its buttons answer it. Nothing is returned when there is neither.
 */
export function takeBack(): 'closed' | 'ignored' | undefined {
  const question = questions.at(-1)
  if (question?.sheet) question.answer(question.buttons.length)
  else if (question || reopenApp.value) return 'ignored'
  else if (menu.value) closeMenu()
  else if (codeTaker.value) closeScanner()
  else return
  return 'closed'
}
