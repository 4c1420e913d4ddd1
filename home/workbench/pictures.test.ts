/*
 * Checks that each icon named in the toolbar catalogue exists under `widget/public`, seen from the
 * directory in which the tests run.
 */
import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { TOOLBAR_CATALOGUE } from '@/core/workbench/toolbarCatalogue'

it('has a picture for every entry of the workbench', () => {
  const pictures = Object.values(TOOLBAR_CATALOGUE).flatMap((entries) => entries.map(({ icon }) => icon))
  expect(pictures.filter((picture) => !existsSync(`widget/public/${picture}`))).toEqual([])
})
