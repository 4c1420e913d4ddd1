/** Handles the focus event of a field: selects its text, so that typing replaces it. */
export function selectField({ target }: Event) {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  target.select()
  // Without this, lifting the finger would set the caret and clear the selection.
  target.addEventListener('mouseup', (event) => event.preventDefault(), { once: true })
}

/** Selects a field's text at a tap, also at the second one, so that typing replaces it. */
export function selectTapped(input: HTMLInputElement) {
  const text = input.value
  const wasSelected = input.selectionStart === 0 && input.selectionEnd === text.length
  input.focus()
  input.select()
  // After a click on selected text, the browser drops the selection. A typed 1 would turn a 0 into 10.
  if (wasSelected) requestAnimationFrame(() => input.matches(':focus') && input.value === text && input.select())
}
