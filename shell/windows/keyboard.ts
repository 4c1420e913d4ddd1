import { frontPage } from './stack'

/**
 * Safari lays its keyboard over the app instead of making room for it, and moves the whole app up. This puts the app into
 * the part that is left, so that a page's buttons stay above the keyboard.
 */
export function followKeyboard() {
  const viewport = window.visualViewport
  const shell = document.getElementById('shell')!
  if (!viewport) return

  function fit() {
    const { height, offsetTop, scale } = viewport!
    const isCovered = scale === 1 && height < document.documentElement.clientHeight - 1
    shell.style.height = isCovered ? `${height}px` : ''
    shell.style.translate = isCovered ? `0 ${offsetTop}px` : ''
    return isCovered
  }
  viewport.addEventListener('scroll', fit)
  viewport.addEventListener('resize', () => {
    if (fit()) frontPage.value?.document?.activeElement?.scrollIntoView({ block: 'nearest' })
  })
}
