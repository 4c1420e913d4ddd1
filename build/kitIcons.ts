import type { Plugin } from 'vite'

/**
 * Vant draws its icons as characters of a font, which would become part of a button's accessible name. This gives each
 * an empty alternative text. Browsers that don't know that syntax keep the plain rule. The font is part of the style
 * sheet, so its second source, on a host outside, is left out.
 */
export function kitIcons(): Plugin {
  return {
    name: 'kit-icons',
    enforce: 'pre',
    transform: {
      filter: { id: /\/vant\/es\/icon\/index\.css$/ },
      handler: (css) =>
        css
          .replace(/,\s*url\(\/\/[^)]+\) format\("woff"\)/, '')
          .replace(/:before\{content:("[^"]+")\}/g, ':before{--glyph:$1}') +
        '.van-icon:before{content:var(--glyph)}@supports (content:""/""){.van-icon:before{content:var(--glyph)/""}}',
    },
  }
}
