/** A merchant's running number: everything that is created gets the next one. */
export interface Numbering {
  lastNumber: number
}

/** The key of a new record, such as "G1042". It holds no underscore: the app joins keys with it. */
export function newID(data: Numbering, letter: string) {
  return `${letter}${++data.lastNumber}`
}

/** The number of a new order or document; later ones sort after earlier ones of the same day. */
export function newPaperNO(data: Numbering, moment: string) {
  const day = moment.slice(2, 10).replaceAll('-', '')
  return `${day}${String(++data.lastNumber).padStart(7, '0')}`
}
