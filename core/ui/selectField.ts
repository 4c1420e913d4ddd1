/** Handles the focus event of a field: selects its text, so that typing replaces it. */
export function selectField({ target }: Event) {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  target.select()
  // Without this, lifting the finger would set the caret and clear the selection.
  target.addEventListener('mouseup', (event) => event.preventDefault(), { once: true })
}
