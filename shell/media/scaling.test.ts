import { expect, it } from 'vitest'
import { fitInside, visiblePart } from './scaling'

const limit = { width: 780, height: 1688 }

it.each([
  { picture: { width: 4000, height: 3000 }, scaled: { width: 780, height: 585 } },
  { picture: { width: 1000, height: 5000 }, scaled: { width: 338, height: 1688 } },
  { picture: { width: 200, height: 100 }, scaled: { width: 200, height: 100 } },
  { picture: { width: 9000, height: 2 }, scaled: { width: 780, height: 1 } },
])('brings $picture.width × $picture.height down to $scaled.width × $scaled.height', ({ picture, scaled }) => {
  expect(fitInside(picture, limit)).toEqual(scaled)
})

it.each([
  { box: { width: 390, height: 260 }, part: { x: 100, y: 0, width: 1080, height: 720 } },
  { box: { width: 360, height: 720 }, part: { x: 460, y: 0, width: 360, height: 720 } },
  { box: { width: 400, height: 100 }, part: { x: 0, y: 200, width: 1280, height: 320 } },
])('a box of $box.width × $box.height shows the middle of the camera picture', ({ box, part }) => {
  expect(visiblePart({ width: 1280, height: 720 }, box)).toEqual(part)
})
