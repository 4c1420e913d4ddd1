import type { Plugin } from 'vite'

/**
 * Mends two roles in Vant. It makes the ground behind an open dropdown a button without a name, though the dropdown's title
 * closes it as well. And screen readers don't hear why a field is invalid.
 */
export function kitRoles(): Plugin {
  return {
    name: 'kit-roles',
    enforce: 'pre',
    transform: {
      filter: { id: /\/vant\/es\/(dropdown-item\/DropdownItem|field\/Field)\.mjs$/ },
      handler: (code) => ({
        code: code
          .replace(/(?<="overlayProps": \{)/, 'role: void 0, tabindex: void 0,')
          .replace(/(?="class": bem\("error-message")/, 'role: "alert",'),
        map: null,
      }),
    },
  }
}
