import { renderSVG } from 'uqr'

/** Returns the data URL of a QR code that is sharp at any size. */
export const drawQrCode = (text: string) =>
  `data:image/svg+xml,${encodeURIComponent(renderSVG(text, { ecc: 'Q', border: 4 }))}`
