import { plainDigits } from '../values/digits'

/**
 * Every field takes the digits of all keyboards. This runs before any other listener reads the field. At a
 * login the password stays as it is typed: an older one may have such digits.
 */
export function takeAllDigits() {
  const take = ({ target: input }: Event) => {
    if (!(input instanceof HTMLInputElement) || input.autocomplete === 'current-password' || input.composing) return
    const text = plainDigits(input.value)
    if (text === input.value) return
    const { selectionStart, selectionEnd } = input
    input.value = text
    // Some types of fields, such as those for e-mail addresses, don't tell where the caret is.
    if (selectionStart !== null) input.setSelectionRange(selectionStart, selectionEnd)
  }
  document.addEventListener('input', take, true)
}
