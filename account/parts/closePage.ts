import { getShell } from '@/core/shell/shell'

/** For pages that open as a frame as well as in a window of their own: closes only what was opened for them. */
export function closePage() {
  const shell = getShell()
  if (shell?.page.frameName) shell.frames.close()
  else shell?.windows.close()
}
