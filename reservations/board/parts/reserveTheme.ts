import { THEME_COLOR } from '@/core/ui/theme'

/** Returns "red, green, blue", or `undefined` if the colour is not written in hexadecimal digits. */
function channelsOf(color: string) {
  const digits = color.replace('#', '')
  const six = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
  const pairs = /^([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(six)?.slice(1)
  return pairs?.map((pair) => parseInt(pair, 16)).join(', ')
}

/** The style variables that a board page sets on its root. */
export function reserveThemeVars(color = THEME_COLOR) {
  const channels = channelsOf(color) ?? channelsOf(THEME_COLOR)
  return {
    '--reserve-primary': color || THEME_COLOR,
    '--reserve-primary-soft': `rgba(${channels}, 0.12)`,
    '--reserve-primary-tint': `rgba(${channels}, 0.08)`,
    '--reserve-primary-shadow': `rgba(${channels}, 0.22)`,
  }
}
