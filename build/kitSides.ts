import type { Plugin } from 'vite'

/** The kit's styles know left and right only. Texts and gaps take logical sides here, so that they mirror in Arabic. */
export function kitSides(): Plugin {
  return {
    name: 'kit-sides',
    enforce: 'pre',
    transform: {
      filter: { id: /\/vant\/es\/.*\.css$/ },
      handler: (css) =>
        css
          .replace(/(?<![\w-])(margin|padding)-left:/g, '$1-inline-start:')
          .replace(/(?<![\w-])(margin|padding)-right:/g, '$1-inline-end:')
          .replace(/text-align:left/g, 'text-align:start')
          .replace(/text-align:right/g, 'text-align:end'),
    },
  }
}
