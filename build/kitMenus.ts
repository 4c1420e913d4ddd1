import type { Plugin } from 'vite'

/** Vant makes the ground behind an open dropdown a button without a name. The dropdown's title closes it as well. */
export function kitMenus(): Plugin {
  return {
    name: 'kit-menus',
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
