/**
 * A tap that gives a field the focus puts the caret at the end of its text, where typing goes on. A field that has the
 * focus already, one whose text is selected, and one without a caret (dates, times) are left alone.
 */
export function caretToEndOnTap() {
  let focused: EventTarget | null = null
  document.addEventListener('pointerdown', () => (focused = null), true)
  document.addEventListener('focusin', ({ target }) => (focused = target))
  document.addEventListener('click', ({ target }) => {
    const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
    if (!isField || target !== focused || target.selectionStart === null) return
    if (target.selectionStart === target.selectionEnd)
      target.setSelectionRange(target.value.length, target.value.length)
  })
}
