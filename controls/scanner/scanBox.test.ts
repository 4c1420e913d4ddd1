/*
 * Checks that a scan box is centred, kept within the window's width, and given the whole length
 * where its own text is unreadable or zero.
 */
import { expect, it } from 'vitest'
import { placeBox, type BoxPlace } from './scanBox'

const window = { width: 400, height: 700 }

// For a width of 301, half the remaining 99 pixels is 49.5, which rounds to 50.
it.each<[what: string, place: Partial<BoxPlace>, x: number, y: number, w: number, h: number]>([
  ['the usual box', {}, 0, 0, 400, 260],
  ['a share of the width', { width: ' 80% ' }, 40, 0, 320, 260],
  ['more than the window', { width: 500 }, 0, 0, 400, 260],
  ['pixels as text', { width: '301', height: '50%' }, 50, 0, 301, 350],
  ['unreadable lengths', { width: '%', height: 'abc' }, 0, 0, 400, 700],
  ['no height', { height: '0' }, 0, 0, 400, 700],
  ['a place of its own', { width: 100, x: 10, top: 30 }, 10, 30, 100, 260],
  ['the top edge before a distance from it', { top: 30, y: 0 }, 0, 0, 400, 260],
])('places %s', (_what, place, x, y, w, h) => {
  expect(placeBox({ width: '100%', height: 260, top: 0, ...place }, window)).toEqual({ x, y, w, h })
})
