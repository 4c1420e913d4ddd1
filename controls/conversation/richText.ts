import DOMPurify from 'dompurify'

const purifier = DOMPurify(window)

// A link must not navigate the app's own page away.
purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName !== 'A') return
  node.setAttribute('target', '_blank')
  node.setAttribute('rel', 'noopener noreferrer')
})

/** Sanitises HTML from outside: removes whatever could run, submit data or cover other parts of the screen. */
export const cleanMarkup = (markup: string) =>
  purifier.sanitize(markup, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
    FORBID_ATTR: ['style', 'class', 'id', 'name'],
  })
