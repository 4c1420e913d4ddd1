import { expect, it } from 'vitest'
import { reserveThemeVars } from './reserveTheme'

it.each([
  ['#abc', '#abc', 'rgba(170, 187, 204, 0.12)'],
  ['', '#8945c3', 'rgba(137, 69, 195, 0.12)'],
  ['red', 'red', 'rgba(137, 69, 195, 0.12)'],
])('derives the theme from "%s"', (color, primary, soft) => {
  expect(reserveThemeVars(color)).toMatchObject({ '--reserve-primary': primary, '--reserve-primary-soft': soft })
})
