/*
 * Writes small JSON files into a temporary folder, lets `readCatalogues` merge them and compares
 * the resulting catalogues. The cases share that one folder, so each depends on the removal after
 * the one before it. `bindSigns` is tested on a string alone.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { afterEach, expect, it } from 'vitest'
import { bindSigns, readCatalogues } from './texts.ts'

const folder = mkdtempSync(join(tmpdir(), 'texts-'))
// Removes the folder itself, and the next case creates it again. `force` matters after the last
// test, which writes no files and so finds the folder already gone.
afterEach(() => rmSync(folder, { recursive: true, force: true }))

it.each([
  {
    case: 'two files that fill one group',
    files: {
      'en-US/a.json': { worker: { reserve: { tab: 'Schedule' } } },
      'en-US/b.json': { worker: { reserve: { title: 'Appointments' }, log: 'Log' } },
    },
    merged: { 'en-US': { worker: { reserve: { tab: 'Schedule', title: 'Appointments' }, log: 'Log' } } },
  },
  {
    case: 'a feature file over a locale folder, also for a locale without one',
    files: {
      'en-US/settings.json': { settings: { fields: { tip: 'Old', save: 'Save' } } },
      'tip-setting.json': { 'en-US': { settings: { fields: { tip: 'New' } } }, 'km-KH': { settings: { tip: 'ថ្មី' } } },
    },
    merged: {
      'en-US': { settings: { fields: { tip: 'New', save: 'Save' } } },
      'km-KH': { settings: { tip: 'ថ្មី' } },
    },
  },
  {
    case: 'flat texts under the stem of their file',
    files: {
      'en-US/mine.json': { mine: { language: 'Language' } },
      'mine-extra.json': { 'en-US': { logout: 'Log out', page: { title: 'Me' } } },
      'settings-entry.json': { 'en-US': { backup: 'Backup' } },
    },
    merged: {
      'en-US': {
        mine: { language: 'Language', logout: 'Log out', page: { title: 'Me' } },
        'settings-entry': { backup: 'Backup' },
      },
    },
  },
  {
    case: 'a text where a group stood, and a feature entry without text',
    files: {
      'en-US/a.json': { menu: { open: { title: 'Open' }, close: 'Close' } },
      'x.json': { 'en-US': { menu: { open: 'Open', close: null } } },
    },
    merged: { 'en-US': { menu: { open: 'Open', close: null } } },
  },
])('merges $case', ({ files, merged }) => {
  for (const [name, content] of Object.entries(files)) {
    // A name like `en-US/a.json` needs its locale folder first. `recursive` also accepts a folder
    // that an earlier file of the case has made.
    mkdirSync(dirname(join(folder, name)), { recursive: true })
    writeFileSync(join(folder, name), JSON.stringify(content))
  }
  expect(readCatalogues(folder)).toEqual(merged)
})

it('lets no French line end before a sign that has a blank before it', () => {
  // The input is JSON because the plugin binds the serialised catalogue. The colon after `"ask"`
  // has no blank before it and stays as it is, and so do the blanks behind the signs, where a line
  // may still break.
  expect(bindSigns('{"ask":"Payer 85 % : oui ? Non"}')).toBe('{"ask":"Payer 85\u00a0%\u00a0: oui\u00a0? Non"}')
})
