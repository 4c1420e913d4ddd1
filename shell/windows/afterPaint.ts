/** Runs what can wait until the screen has answered the tap. */
export const afterPaint = (run: () => void) => requestAnimationFrame(() => setTimeout(run))
