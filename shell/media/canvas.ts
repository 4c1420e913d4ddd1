/** Draws a picture, or a part of it, at a given size. */
export function draw(
  picture: CanvasImageSource,
  size: { width: number; height: number },
  part?: { x: number; y: number; width: number; height: number },
) {
  const canvas = Object.assign(document.createElement('canvas'), size)
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.fillStyle = '#fff' // what is see-through would turn black
  context.fillRect(0, 0, size.width, size.height)
  context.imageSmoothingQuality = 'high'
  if (part) context.drawImage(picture, part.x, part.y, part.width, part.height, 0, 0, size.width, size.height)
  else context.drawImage(picture, 0, 0, size.width, size.height)
  return { canvas, pixels: () => context.getImageData(0, 0, size.width, size.height) }
}
