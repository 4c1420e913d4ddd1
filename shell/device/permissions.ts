import type { Permissions } from '../types'

/** Browsers ask for the camera by themselves when it opens. Only a refusal that they remember counts as one. */
async function mayUseCamera() {
  try {
    const { state } = await navigator.permissions.query({ name: 'camera' as PermissionName })
    return state !== 'denied'
  } catch {
    return true // a browser that cannot be asked
  }
}

/** Opens the camera for a moment, so that the browser puts its question. */
async function tryCamera() {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true })
    stream.getTracks().forEach((track) => track.stop())
    return true
  } catch (error) {
    console.warn('The camera is not available:', error)
    return false
  }
}

export const permissions: Permissions = {
  check: async (name) => name !== 'camera' || mayUseCamera(),
  request: (names) =>
    Promise.all(names.map(async (name) => ({ name, granted: name !== 'camera' || (await tryCamera()) }))),
}
