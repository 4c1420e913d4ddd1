// What the backend keeps as text is JSON in the percent form of the platform's old `escape`, which is not the encoding
// of addresses: a character above 255 becomes %uXXXX, "+" and "/" stay. Both functions are part of every browser.

export const percentEscape = (text: string) => escape(text)
export const percentUnescape = (text: string) => unescape(text)

export const writeEscapedJson = (value: unknown) => percentEscape(JSON.stringify(value))

/** Returns the stored value, or `undefined` if the field is empty or unreadable. */
export function readEscapedJson<Value>(text: string | null | undefined): Value | undefined {
  try {
    return text ? JSON.parse(percentUnescape(text)) : undefined
  } catch {
    return // another program's text
  }
}

/** How logs, vehicles and work orders keep their pictures: the list of addresses as escaped JSON. */
export type EscapedPictureList = string

export const writePictures = (addresses: string[]): EscapedPictureList => writeEscapedJson(addresses)

export function readPictures(text: EscapedPictureList | null | undefined) {
  const list = readEscapedJson<unknown>(text)
  return Array.isArray(list) ? list.filter((address) => typeof address === 'string') : []
}

/** Sale options are encoded once more, as a part of an address is. */
export const writeEncodedList = (list: unknown[]) => encodeURIComponent(writeEscapedJson(list))

export function readEncodedList<Item>(text: string | null | undefined) {
  try {
    const list = readEscapedJson<Item[]>(decodeURIComponent(text ?? ''))
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}
