/** A code that stays in the picture counts once more after this time. */
const AGAIN = 2000
/** A code has left when so many pictures in a row lack it: single ones are often blurred. */
const AWAY = 7

/**
 * Tells the codes that count from those that the camera goes on seeing: a till sells one piece per code. It has to be
 * told of every picture, also of one without a code.
 */
export function createRepeatFilter() {
  const known = new Map<string, { picture: number; counted: number }>()
  let picture = 0

  return function counts(code: string | undefined, now: number): code is string {
    picture++
    if (!code) return false
    const last = known.get(code)
    const isNew = !last || picture - last.picture > AWAY || now - last.counted >= AGAIN
    known.set(code, { picture, counted: isNew ? now : last.counted })
    return isNew
  }
}
