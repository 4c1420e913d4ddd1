import { expect, it } from 'vitest'
import { placeMenu } from './menuPlace'

const phone = { width: 390, height: 844 }

it.each([
  {
    what: 'touches the anchor with its pointer',
    menu: { x: 200, y: 35, width: 100, height: 82 },
    place: { left: 110, top: 45, width: 100, height: 82, pointer: 90 },
  },
  {
    what: 'stays inside the right edge',
    menu: { x: 385, y: 35, width: 100, height: 82 },
    place: { left: 282, top: 45, width: 100, height: 82, pointer: 90 },
  },
  {
    what: 'stays inside the left edge',
    menu: { x: 30, y: 35, width: 100, height: 82 },
    place: { left: 8, top: 45, width: 100, height: 82, pointer: 22 },
  },
  {
    what: 'is no wider and no longer than the window',
    menu: { x: 360, y: 35, width: 600, height: 41 * 30 },
    place: { left: 8, top: 45, width: 374, height: 791, pointer: 352 },
  },
])('a menu $what', ({ menu, place }) => {
  expect(placeMenu(menu, phone)).toEqual(place)
})
