/** Runs what belongs to a page. Its errors are its own and stop nothing else. */
export function runPageCode(where: string, run: () => void) {
  try {
    run()
  } catch (error) {
    console.error(`Failed in ${where}:`, error)
  }
}
