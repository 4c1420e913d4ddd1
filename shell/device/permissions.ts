import type { Permissions } from '../types'

/**
 * A browser asks for the camera by itself when it opens, and a page cannot lead to the browser's settings. So nothing
 * is refused here: if the camera is blocked, the scanner says so and offers to type the code or read it from a picture.
 */
export const permissions: Permissions = {
  check: async () => true,
  request: async (names) => names.map((name) => ({ name, granted: true })),
}
