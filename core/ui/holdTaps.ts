let holds = 0

/** Makes the page ignore taps until the returned function is called. What the shell shows above it still takes them. */
export function holdTaps() {
  holds++
  document.body.style.pointerEvents = 'none'
  let isHeld = true
  return () => {
    if (isHeld && --holds === 0) document.body.style.removeProperty('pointer-events')
    isHeld = false
  }
}
