/**
 * A part of the page as a PNG data address, twice as sharp as on the screen and on white. Its pictures have to be
 * loaded by then; those of other sites appear when their site allows it.
 */
export async function pictureOf(element: HTMLElement) {
  const { domToPng } = await import('modern-screenshot')
  return domToPng(element, { scale: 2, backgroundColor: '#ffffff' })
}
