/*
 * Replaces one or two values in a complete set of release settings, runs `checkSettings` on it and
 * compares which settings the faults and the warnings name.
 */
import { expect, it } from 'vitest'
import { checkSettings } from './settings'

const complete = {
  VITE_API_BASE: 'https://api.example.com/v1',
  VITE_QINIU_UPLOAD_ADDRESS: 'https://upload.example.com',
  VITE_AWS_IMAGE_HOST: 'img.example.com',
}
/**
 * Every message starts with the name of its setting and a blank, so the wording after it may
 * change freely.
 */
const namesIn = (messages: string[]) => messages.map((message) => message.split(' ')[0])

// `localhost.example.com` fails because the whole host name is compared. The last case expects one
// warning for two unset values, since `checkSettings` returns as soon as the backend's address is
// missing.
it.each([
  { change: {} },
  { change: { VITE_API_BASE: 'http://localhost:8080' } },
  { change: { VITE_API_BASE: 'http://api.example.com' }, faults: ['VITE_API_BASE'] },
  { change: { VITE_API_BASE: 'http://localhost.example.com' }, faults: ['VITE_API_BASE'] },
  { change: { VITE_API_BASE: 'api.example.com' }, faults: ['VITE_API_BASE'] },
  { change: { VITE_QINIU_UPLOAD_ADDRESS: '' }, warnings: ['VITE_QINIU_UPLOAD_ADDRESS'] },
  { change: { VITE_QINIU_UPLOAD_ADDRESS: '/qiniu/upload' }, faults: ['VITE_QINIU_UPLOAD_ADDRESS'] },
  { change: { VITE_AWS_IMAGE_HOST: 'https://img.example.com' }, faults: ['VITE_AWS_IMAGE_HOST'] },
  { change: { VITE_AWS_IMAGE_HOST: undefined }, warnings: ['VITE_AWS_IMAGE_HOST'] },
  { change: { VITE_API_BASE: undefined, VITE_QINIU_UPLOAD_ADDRESS: undefined }, warnings: ['VITE_API_BASE'] },
])('judges a release with $change', ({ change, faults = [], warnings = [] }) => {
  const found = checkSettings({ ...complete, ...change })
  expect([namesIn(found.faults), namesIn(found.warnings)]).toEqual([faults, warnings])
})
