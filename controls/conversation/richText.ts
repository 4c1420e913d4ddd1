import DOMPurify from 'dompurify'

const purifier = DOMPurify(window)

// The app's own page would leave the screen.
purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName !== 'A') return
  node.setAttribute('target', '_blank')
  node.setAttribute('rel', 'noopener noreferrer')
})

/** Markup of others, without all that runs, sends something, or reaches beyond its own place on the screen. */
export const cleanMarkup = (markup: string) =>
  purifier.sanitize(markup, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
    FORBID_ATTR: ['style', 'class', 'id', 'name'],
  })
